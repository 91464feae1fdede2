using Magpie.Items;

namespace Magpie.Run;

/// Not built yet: stands on the root of every map and knows what is on it. So far only its chests come up.
public sealed class Map : Component
{
    public AbstractChestBehavior[] chests { get; set; } = [];

    public void Init()
    {
        foreach (var chest in chests) chest.Init();
    }
}

/// Not built yet: the map of the present run.
public static class ActiveMap
{
    public static Map? Instance { get; private set; }
    public static IReadOnlyList<AbstractChestBehavior> Chests => Instance.OrNull()?.chests ?? [];

    /// Whoever wants to change something on the map does it here.
    public static event Action<Map>? BeforeMapInit;

    internal static void ResetProgram()
    {
        Instance = null;
        BeforeMapInit = null;
    }

    public static void InstantiateAndInitializeMap(Template template)
    {
        Instance = template.Spawn().Get<Map>()!;
        BeforeMapInit?.Invoke(Instance);
        Instance.Init();
    }
}
