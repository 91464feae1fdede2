using Magpie.Core;
using Magpie.Items;
using Magpie.Progression;
using Magpie.Run;

namespace Magpie.Enemies;

/// In a player's first runs the bosses of a map stay away, and nothing of them is seen.
public static class MapBossSpawnGate
{
    /// Once per program, before the first scene.
    public static void Register()
    {
        ActiveMap.BeforeMapInit -= Apply;
        ActiveMap.BeforeMapInit += Apply;
    }

    public static void Apply(Map? map)
    {
        if (!map.Exists() || !EarlyRunGuidance.SuppressBossThisRun) return;
        foreach (var boss in map.Node.AllInChildren<BaseBossBehaviour>(inactive: true))
        {
            boss.SuppressForRun();
            Log.Info($"[MapBossSpawnGate] Pre-hid boss '{boss.Node.Name}' for early city run.");
        }
    }
}

/// The map on which the bosses are met that a rank announces.
public sealed class MapBossUnlockConfig : Asset
{
    public const string ResourcePath = "LootSystem/MapBossUnlockConfig";

    readonly string mapGuid = "";
    readonly float unlockProgress = .5f;
    readonly Template? unlockedBossTemplate;
    readonly Sprite? pinIcon;

    public string MapGuid => mapGuid;
    public float UnlockProgress => unlockProgress;
    public Template? UnlockedBossTemplate => unlockedBossTemplate;
    public Sprite? PinIcon => pinIcon;

    public static MapBossUnlockConfig? Load() => FeatureConfig.Load<MapBossUnlockConfig>("MapBossUnlock", ResourcePath);
}

/// Lets the boss that the player's rank has announced take the place of the one on the map, with its route and its chest.
public static class MapBossUnlockDirector
{
    const string CopySuffix = "(Clone)";

    /// Once per program, before the first scene.
    public static void Register()
    {
        ActiveMap.BeforeMapInit -= Apply;
        ActiveMap.BeforeMapInit += Apply;
    }

    public static void Apply(Map? map)
    {
        if (!map.Exists() || LevelController.CurrentMapData is not { } data || LevelController.CurrentWorld == null) return;
        if (MapBossUnlockConfig.Load() is not { MapGuid: not "" } config || config.MapGuid != data.guid) return;
        if (!RankProgression.IsBossUnlocked || SaveLoadManager.Instance?.world is not { } world) return;

        if (!RankProgression.TryGetBossPrefabForRun(out var template) || template == null)
        {
            Log.Warn("[MapBossUnlock] A boss is unlocked, but the cycle of unlocked bosses has no template yet. Keeping map boss.", map);
            return;
        }
        if (map.Node.GetInChildren<BaseBossBehaviour>(inactive: true) is not { } placed)
        {
            Log.Warn("[MapBossUnlock] No boss found on the map.", map);
            return;
        }
        if (IsSameBossTemplate(placed.Node, template)) Log.Info($"[MapBossUnlock] Keeping map boss '{placed.Node.Name}' (cycle slot matches).");
        else if (!TrySwap(map, placed, template)) return;
        if (!world.UnlockedBossIntroConsumed) world.ConsumeUnlockedBossIntro();
    }

    static bool TrySwap(Map map, BaseBossBehaviour placed, Template template)
    {
        var node = template.Spawn(placed.Node.Position, placed.Node.Rotation, placed.Node.Parent);
        node.Name = template.Name;
        if (node.Get<BaseBossBehaviour>() is not { } replacement)
        {
            Log.Error($"[MapBossUnlock] The unlocked boss template {template.Name} has no boss behaviour.");
            node.Destroy();
            return false;
        }
        if (placed.patrollingPoints.Length > 0) replacement.patrollingPoints = [.. placed.patrollingPoints];
        if (!map.SwapEnemy(placed, replacement))
        {
            Log.Error("[MapBossUnlock] The map enemy list does not contain the original boss.", map);
            node.Destroy();
            return false;
        }
        foreach (var chest in map.Node.AllInChildren<BossChestBehavior>(inactive: true)) chest.ReplaceRequiredEnemy(placed, replacement);
        placed.Node.Active = false;
        placed.Node.Destroy();
        Log.Info($"[MapBossUnlock] Spawned {node.Name} (cycle slot {RankProgression.ResolveBossCycleSlot(0)}).");
        return true;
    }

    public static bool IsSameBossTemplate(Node? mapBoss, Template? template)
    {
        if (!mapBoss.Exists() || template == null) return false;
        string name = mapBoss.Name;
        return (name.EndsWith(CopySuffix) ? name[..^CopySuffix.Length] : name).TrimEnd() == template.Name;
    }
}
