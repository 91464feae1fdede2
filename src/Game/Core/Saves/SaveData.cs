namespace Magpie.Core;

/// One record of the player's progress. It changes only through its own operations, and each of them marks it for the next write.
public abstract class SaveData
{
    public int version;

    /// There are changes that are not on the disk yet.
    public bool Dirty { get; set; }

    /// Step i leads from version i to the next.
    protected virtual Action[] UpdateFunctions => [];

    /// Fills a new record.
    public virtual void Init() => version = UpdateFunctions.Length;

    /// Once after loading.
    public virtual void Start() { }

    public void SetDirty() => Dirty = true;

    public void CheckVersionUpdate()
    {
        var steps = UpdateFunctions;
        for (int i = version; i < steps.Length; i++)
        {
            Log.Warn($"{GetType().Name} updated from version {i} to {i + 1}");
            try
            {
                steps[i]();
            }
            catch (Exception error)
            {
                Log.Error($"Error while updating {GetType().Name} from version {i} to {i + 1}: {error.Message}");
            }
        }
        version = steps.Length;
    }

    protected void Set<T>(ref T field, T value)
    {
        field = value;
        SetDirty();
    }

    /// An equal value causes no write.
    protected void Change<T>(ref T field, T value)
    {
        if (!EqualityComparer<T>.Default.Equals(field, value)) Set(ref field, value);
    }
}
