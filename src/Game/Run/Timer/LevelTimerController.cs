namespace Magpie.Run;

/// Not built yet: the clock of a run. Until then it stands still.
public sealed class LevelTimerController : Component
{
    /// Whole seconds that are left.
    public static event Action<int>? OnTimeUpdated { add { } remove { } }
    public static float RemainingTime { get; set; }
    internal static void ResetRun() => RemainingTime = 0;
}
