using System.Diagnostics.CodeAnalysis;

namespace Magpie.Enemies;

public static class EnemyLife
{
    /// False as well when there is none, or when it went with its map.
    public static bool IsAlive([NotNullWhen(true)] this BaseEnemyBehavior? enemy) => enemy.Exists() && !enemy.IsDead;
}
