namespace Magpie.Tutorial;

/// Stands on a part of the interface that a tutorial may point at. While it is on, others find the part by its id.
public sealed class TutorialTarget : Component
{
    string targetId = "";

    /// The empty text withdraws it.
    public string TargetId
    {
        get => targetId;
        set
        {
            if (targetId == value) return;
            TutorialTargetRegistry.Unregister(targetId);
            targetId = value;
            if (Live) TutorialTargetRegistry.Register(targetId, Node as RectNode);
        }
    }

    protected override void OnEnable() => TutorialTargetRegistry.Register(targetId, Node as RectNode);
    protected override void OnDisable() => TutorialTargetRegistry.Unregister(targetId);
}

/// Finds what a tutorial points at, so that tutorials need no references to pages.
public static class TutorialTargetRegistry
{
    static readonly Dictionary<string, RectNode?> Targets = [];

    /// The last one that registers has the id.
    public static void Register(string id, RectNode? target)
    {
        if (!string.IsNullOrEmpty(id)) Targets[id] = target;
    }

    public static void Unregister(string id)
    {
        if (!string.IsNullOrEmpty(id)) Targets.Remove(id);
    }

    public static RectNode? Get(string id) => string.IsNullOrEmpty(id) ? null : Targets.GetValueOrDefault(id);
}
