namespace Magpie.Run;

public enum RunOutcome { None = 0, Win = 1, Loss = 2 }

/// How the last run ended, for the welcome at home. It is not saved.
public static class RunSessionState
{
    public static RunOutcome LastOutcome { get; set; }
}
