namespace Magpie.Run;

/// Not built yet: lets whoever walks shove crates aside.
public sealed class NavMeshBodyPusher : Component
{
    public static void EnsureOn(Node? body) { }
}
