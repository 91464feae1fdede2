using Magpie.Core;

namespace Magpie.Run;

public enum MapSelectionMode { LatestUnlockedOnly = 0, ExhaustivePool = 1 }

/// How a world chooses among its maps. The pool holds the guids of those that are still to come.
public interface IMapSelectionStrategy
{
    MapData? SelectNextMap(WorldData world, float progress, ref List<string> pool);
}

/// Always the newest.
public sealed class LatestUnlockedOnlyStrategy : IMapSelectionStrategy
{
    public MapData? SelectNextMap(WorldData world, float progress, ref List<string> pool) => world.GetUnlockedMaps(progress).LastOrDefault();
}

/// Every unlocked map once, in any order, before one comes again.
public sealed class ExhaustivePoolStrategy : IMapSelectionStrategy
{
    public MapData? SelectNextMap(WorldData world, float progress, ref List<string> pool)
    {
        var unlocked = world.GetUnlockedMaps(progress);
        Log.Info($"Exhaustive Pool: {unlocked.Count} maps unlocked");
        if (unlocked.Count == 0) return world.GetFirstMap();
        pool.RemoveAll(guid => unlocked.TrueForAll(m => m.guid != guid));
        Log.Info($"Exhaustive Pool: {pool.Count} maps in pool");
        if (pool.Count == 0)
        {
            Log.Info("Exhaustive Pool: Refilling pool");
            pool.AddRange(unlocked.Select(m => m.guid));
        }
        int index = Rng.Int(0, pool.Count);
        string drawn = pool[index];
        pool.RemoveAt(index);
        Log.Info($"Exhaustive Pool: Selected map: {drawn} (randomIndex: {index})");
        return unlocked.Find(m => m.guid == drawn);
    }
}

/// Chooses the map of the next run.
public static class MapSelectionService
{
    static readonly Dictionary<MapSelectionMode, IMapSelectionStrategy> strategies = new()
    {
        [MapSelectionMode.LatestUnlockedOnly] = new LatestUnlockedOnlyStrategy(),
        [MapSelectionMode.ExhaustivePool] = new ExhaustivePoolStrategy(),
    };

    /// A map that has just been unlocked comes first, once.
    public static MapData? GetNextMap(WorldData world, WorldSave save, float progress)
    {
        if (save.ForcedNextMapGuid is { Length: > 0 } forced)
        {
            save.ClearForcedMap();
            if (world.MapCheckpoints.FirstOrDefault(c => c.Map.guid == forced) is { } checkpoint) return checkpoint.Map;
        }
        var pool = new List<string>(save.AvailableMapPool);
        var map = strategies[world.mapSelectionMode].SelectNextMap(world, progress, ref pool);
        save.UpdateMapPool(pool);
        return map;
    }
}
