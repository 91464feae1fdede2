using Magpie.Core;

namespace Magpie.Enemies;

/// Whoever shoots: what leaves the gun, and in which direction.
public abstract class GunnerBehaviour : BaseEnemyBehavior
{
    /// Bullets that miss are gone by then.
    protected const float FarAway = 200;
    static readonly Key shoot = "Shoot";
    static readonly LayerMask walls = LayerMask.Of(Layers.Obstacle);

    // Set by the template.
    public required Template bulletTemplate { get; init; }
    public required float bulletSpeed { get; init; }

    protected Vector3 AimPoint => TargetPosition + Vector3.UnitY * EyeHeight;

    public override void Attack() => animatorRef!.Trigger(shoot);

    /// Straight ahead, as it stands, and only up or down to the target: whoever runs across is missed.
    protected Vector3 AheadFrom(Node muzzle)
    {
        float rise = Calc.Unit(AimPoint - muzzle.Position).Y;
        return Vector3.Normalize(Calc.Flat(Node.Forward) with { Y = rise });
    }

    protected void Fire(Node muzzle, ParticleEffect flash, Vector3 direction)
    {
        Launch(muzzle, direction, FarAway);
        flash.Play();
        PlayWeaponShootSound();
    }

    protected Node Launch(Node muzzle, Vector3 direction, float reach)
    {
        var bullet = bulletTemplate.Spawn(BeforeWalls(muzzle.Position), Quat.Look(direction, facing: muzzle.Rotation));
        bullet.Get<EnemyBulletBehavior>()!.Init(GetCurrentDamage(), bulletSpeed, reach);
        return bullet;
    }

    /// A long barrel may poke through a wall.
    Vector3 BeforeWalls(Vector3 muzzle)
    {
        var eye = Node.Position with { Y = muzzle.Y };
        var way = muzzle - eye;
        return Physics.Ray(eye, way, way.Length(), walls, out var hit, triggers: false) ? Vector3.Lerp(eye, hit.Point, .8f) : muzzle;
    }
}
