using Magpie.Core;
using Magpie.Enemies;

namespace Magpie.Run;

/// Not built yet: loads and ends the levels of a run. Until then it knows the world, and no run is played.
public static class LevelController
{
    public static WorldData? CurrentWorld { get; set; }
    /// The map of the present run.
    public static MapData? CurrentMapData { get; private set; }
    public static Node? LevelGameObject { get; private set; }
    /// From the landing on; false while the bird lies beaten and after the take-off.
    public static bool IsGameplayActive { get; set; }

    /// The player has got away.
    public static event SimpleCallback? OnPlayerExitLevelEvent;
    /// The player's death has stopped the fight.
    public static event SimpleCallback? OnPlayerDiedEvent;

    internal static void Reset()
    {
        (CurrentWorld, CurrentMapData, LevelGameObject) = (null, null, null);
        IsGameplayActive = false;
        OnPlayerExitLevelEvent = OnPlayerDiedEvent = null;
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

    public static bool HasNextWorld() => GameSettings.GetSettings() is { } settings && WorldSaveController.WorldIndex + 1 < settings.Worlds.Count;

    /// How much of what the next world asks for has been counted, from 0 to 1.
    public static float GetWorldExtractionProgress() =>
        CurrentWorld is { requiredLootValueToUnlockNext: > 0 and var required } ? Calc.Clamp01((float)WorldSaveController.ExtractionValue / required) : 1;

    public static void FreezeGameplayForDeath()
    {
        if (!IsGameplayActive) return;
        IsGameplayActive = false;
        Control.DisableMovementControl();
        OnPlayerDiedEvent?.Invoke();
    }

    public static void OnPlayerDied()
    {
        FreezeGameplayForDeath();
        GameController.OnLevelFailed();
    }

    public static void OnPlayerExitLevel() => OnPlayerExitLevelEvent?.Invoke();
    public static void ReviveCharacter() { }
    public static void UnloadLevel() { }
    public static void OnEnemyKilled(BaseEnemyBehavior enemy, bool killedByPlayer) { }
    public static void OnBotKilled(bool killedByPlayer) { }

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
