namespace Magpie.Player;

/// Not built yet: a raider or rival that the bird cannot push aside.
public sealed class EnemyPlayerWall : Component
{
    public static void EnsureOn(Node? target) => target.OrNull()?.Need<EnemyPlayerWall>();
}

/// Not built yet: keeps the bird from being pushed, and what it runs into in its place.
public sealed class PlayerEnemyPushGuard : Component
{
    public static void EnsureOn(Node? target) => target.OrNull()?.Need<PlayerEnemyPushGuard>();
}
