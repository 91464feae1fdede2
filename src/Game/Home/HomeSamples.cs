using Magpie.Core;

namespace Magpie.Home;

/// The nest at chosen moments, to be looked at: `look nest/quiet`.
sealed class HomeSamples : Component
{
    public required Action<SaveLoadManager> Before { get; init; }
    public Action? After { get; init; }

    protected override void OnStart()
    {
        Before(SaveLoadManager.Instance!);
        if (After != null) Scenes.Loaded += Continue;
        Scenes.Load("Menu");
    }

    void Continue(Scene scene)
    {
        Scenes.Loaded -= Continue;
        After!();
    }

    static Node Sample(Action<SaveLoadManager> before, Action? after = null)
    {
        var node = new Node("Sample");
        node.Add(new HomeSamples { Before = before, After = after });
        return node;
    }

    [Template("nest/quiet")]
    static Node Quiet() => Sample(saves => saves.world.DebugSetProgress(1, 1500, 3));
}
