using System.Diagnostics.CodeAnalysis;

namespace Magpie.Enemies;

public static class EnemyLife
{
    /// Also for somebody who left with the map.
    public static bool IsAlive([NotNullWhen(true)] this BaseEnemyBehavior? enemy) => enemy.Exists() && !enemy.IsDead;
}
