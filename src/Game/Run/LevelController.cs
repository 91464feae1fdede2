namespace Magpie.Run;

/// Not built yet: loads and ends the levels of a run. Until then no run is played.
public static class LevelController
{
    public static WorldData? CurrentWorld { get; set; }
    internal static void Reset() => CurrentWorld = null;
    public static bool IsGameplayActive => false;
    public static float GetWorldExtractionProgress() => 0;
}
