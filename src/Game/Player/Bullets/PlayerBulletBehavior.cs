using Magpie.Enemies;

namespace Magpie.Player;

/// What leaves a gun of the player. Rival birds fire the same.
public abstract class PlayerBulletBehavior : Component
{
    public virtual void Init(float damage, float speed, BaseEnemyBehavior? currentTarget, float autoDisableTime, bool autoDisableOnHit) { }
}

/// A pellet: it pops out of the barrel.
public sealed class ShotgunBulletBehavior : PlayerBulletBehavior
{
    public static void ApplySpawnScale(Node? pellet) { }
}
