namespace Magpie.Run;

/// Not built yet: loads and ends the levels of a run. Until then it knows the world, and no run is played.
public static class LevelController
{
    public static WorldData? CurrentWorld { get; set; }
    public static bool IsGameplayActive { get; set; }

    internal static void Reset()
    {
        CurrentWorld = null;
        IsGameplayActive = false;
    }

    public static void Init()
    {
        WorldSaveController.Init();
        RefreshCurrentWorld();
    }

    /// Who has come through all worlds stays in the last one.
    public static void RefreshCurrentWorld()
    {
        var worlds = GameSettings.GetSettings()?.Worlds ?? [];
        CurrentWorld = WorldSaveController.WorldIndex < worlds.Count ? worlds[WorldSaveController.WorldIndex] : worlds.LastOrDefault();
    }

    public static void UnloadLevel() { }

    /// How much of what the next world asks for has been counted, from 0 to 1.
    public static float GetWorldExtractionProgress() =>
        CurrentWorld is { requiredLootValueToUnlockNext: > 0 and var required } ? Calc.Clamp01((float)WorldSaveController.ExtractionValue / required) : 1;

    /// Whole numbers; the last one takes what is left over.
    public static List<int> SplitIntEqually(int value, int partsAmount)
    {
        if (partsAmount <= 0) return [];
        int share = (int)MathF.Floor((float)value / partsAmount);
        var parts = Enumerable.Repeat(share, partsAmount).ToList();
        parts[^1] += value - share * partsAmount;
        return parts;
    }
}
