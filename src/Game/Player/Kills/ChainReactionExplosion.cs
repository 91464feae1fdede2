namespace Magpie.Player;

/// Not built yet: each kill explodes, with the perk for it.
public static class ChainReactionExplosion
{
    public static void TryTriggerFromPlayerKill(Vector3 center, float killingBlowDamage, CharacterBehaviour? player) { }
}
