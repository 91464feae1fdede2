namespace Magpie.Rivals;

/// Not built yet: who may hurt whom. Until there are rivals, nobody may hurt them.
public static class FakePvpSettings
{
    public static bool FriendlyFireEnabled => false;
    public static bool EnemiesCanDamageBotsEnabled => false;
    /// Holds for raiders as well.
    public static bool RequireOnScreenToRangedFireAtPlayer => true;
}

/// Not built yet: explosions that reach rivals and props.
public static class FakePvpExplosionDamage
{
    public static void DamageBotsInRadius(Vector3 center, float radius, float damage, bool respectEnemiesCanDamageBotsSetting, Node? attacker) { }
}
