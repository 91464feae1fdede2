namespace Magpie.Run;

/// Not built yet: bullets and blasts push crates and barrels.
public static class PhysicsPropCombat
{
    /// Whether the bullet is spent.
    public static bool TryApplyBulletHit(Collider? collider, Vector3 hitPoint, Vector3 direction, float bulletSpeed) => false;
    public static void ApplyExplosion(Vector3 center, float radius, float impactSpeed) { }
}
