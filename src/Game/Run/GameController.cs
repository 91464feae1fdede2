namespace Magpie.Run;

/// Not built yet: leads through a run, from the landing to the take-off.
public sealed class GameController : Component
{
    /// From the landing until the run is won or lost: the player is in control, and the clock runs.
    public static bool IsGameActive { get; set; }
    internal static void ResetProgram() => IsGameActive = false;

    public static void LevelComplete(bool waitForExtractionCinematic) { }
    public static void OnExtractionCinematicFinished() { }
    public static void OnLevelCompleteClosed() { }
    public static void OnLevelFailed() { }
    public static void OnRevive() { }
    public static void ForfeitFailedRun() { }
    public static void OnReplayLevel() { }
    public static void OnLevelExit() { }
    public static void StartLevelTimer() { }
    public static void StopMusic(float fadeDuration) { }
}

public enum RunOutcome { None = 0, Win = 1, Loss = 2 }

/// How the last run ended, for the welcome at home. It is not saved.
public static class RunSessionState
{
    public static RunOutcome LastOutcome { get; set; }
    internal static void ResetState() => LastOutcome = RunOutcome.None;
}
