namespace Magpie.Run;

/// Not built yet: leads through a run, from the landing to the take-off.
public sealed class GameController : Component
{
    public static bool IsGameActive { get; set; }
    internal static void ResetProgram() => IsGameActive = false;

    public static void OnLevelExit() { }
    public static void OnRevive() { }
    public static void OnReplayLevel() { }
    public static void ForfeitFailedRun() { }
    public static void OnLevelCompleteClosed() { }
}
