using Magpie.Player;

namespace Magpie.Rivals;

/// Hurts the rivals within a radius and pushes the props there.
public static class FakePvpExplosionDamage
{
    public static void DamageBotsInRadius(Vector3 center, float radius, float damage, bool respectEnemiesCanDamageBotsSetting, Node? attacker) =>
        Hits.DealAround(new Hit(damage) { Point = center, Attacker = attacker, Cause = respectEnemiesCanDamageBotsSetting ? DamageCause.Enemy : DamageCause.Environment }, radius, Victims.Rivals | Victims.Props);
}
