namespace Magpie.Run;

/// Not built yet: the rules of a player's first runs.
public static class EarlyRunGuidance
{
    const int SpecialChestUnlockRunIndex = 4;

    public static float BossChestAssistOpenDuration => 1.5f;
    public static bool AllowsSpecialChestThisRun => WorldSaveController.WorldIndex > 0 && WorldSaveController.RunIndex >= SpecialChestUnlockRunIndex;
}
