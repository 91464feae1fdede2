namespace Magpie.Engine;

/// Leads from any thread back to the game's.
public static class MainThread
{
    /// Runs at the start of the next frame. From another thread, use a Post that was made on the game's: MainThread.Door().
    public static void Post(Action call) => LoopState.Now.Calls.Post(call);
    /// The way back to this loop, for a thread that has none.
    public static Action<Action> Door() => LoopState.Now.Calls.Post;
}

sealed class PostedCalls
{
    readonly List<Action> coming = [], taken = [];

    public void Post(Action call)
    {
        lock (coming) coming.Add(call);
    }

    public void Run()
    {
        lock (coming)
        {
            if (coming.Count == 0) return;
            taken.AddRange(coming);
            coming.Clear();
        }
        foreach (var call in taken) Log.Guard(call);
        taken.Clear();
    }
}
