namespace Magpie.Tutorial;

/// Not built yet: what the player has been taught. Until then nothing is pending.
public static class TutorialSaveState
{
    public static bool IsFirstRealRunPending => false;
}
