namespace Magpie.Run;

/// Not built yet: the clock of a run. Until then it stands still.
public sealed class LevelTimerController : Component
{
    public static float RemainingTime { get; set; }
    public static float Duration => 0;
    /// 0 at the landing, 1 when the time is up.
    public static float Progress01 => 0;
    /// Whole seconds left, a started one counted as whole. Whoever joins hears the present value at once.
    public static event Action<int>? OnTimeUpdated { add { } remove { } }

    internal static void ResetRun() => RemainingTime = 0;

    public void Init(float seconds) => RemainingTime = seconds;
    public void StartTimer() { }
    public void StopTimer() { }
    public void ReviveTimer(float extraSeconds) { }
}
