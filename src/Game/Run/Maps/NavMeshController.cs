using Magpie.Core;

namespace Magpie.Run;

/// Wants to know when it can walk on the map.
public interface INavMeshAgent
{
    void OnNavMeshUpdated();
}

public sealed class NavMeshCallback(SimpleCallback? onNavMeshInitialised) : INavMeshAgent
{
    public void OnNavMeshUpdated() => onNavMeshInitialised?.Invoke();
}

/// Not built yet: tells everybody when the map can be walked on. Until then it always can.
public static class NavMeshController
{
    public static bool IsNavMeshCalculated => true;
    public static event SimpleCallback? OnNavMeshRecalculated { add { } remove { } }

    public static void Init() { }
    public static void Reset() { }
    public static void InvokeOrSubscribe(INavMeshAgent agent) => agent.OnNavMeshUpdated();
    public static void RecalculateNavMesh(NavSurface? surface) { }
}
