using Magpie.Player;

namespace Magpie.Enemies;

/// A raider with a gun: what leaves it, and in which direction.
public abstract class GunnerBehaviour : BaseEnemyBehavior
{
    /// Bullets that miss are gone by then.
    const float FarAway = 200, NearestAim = 1;
    static readonly Key shoot = "Shoot";

    // Set by the template.
    public required Template bulletTemplate { get; init; }
    public required float bulletSpeed { get; init; }

    protected Vector3 AimPoint => TargetPosition + Vector3.UnitY * Hits.AimHeight;

    public override void Attack() => animatorRef!.Trigger(shoot);

    /// To where it faces, as far away as its target is: whoever runs across is missed, and guns held to the sides still meet ahead.
    protected Vector3 AheadFrom(Node muzzle)
    {
        float nearest = Vector3.Dot(muzzle.Position - Node.Position, Node.Forward) + NearestAim;
        float distance = MathF.Max(nearest, Calc.Flat(TargetPosition - Node.Position).Length());
        return (Node.Position + Node.Forward * distance) with { Y = AimPoint.Y } - muzzle.Position;
    }

    protected void Fire(Node muzzle, ParticleEffect flash, Vector3 direction)
    {
        Launch(muzzle, direction, FarAway);
        flash.Play();
        PlayWeaponShootSound();
    }

    protected Node Launch(Node muzzle, Vector3 direction, float reach) => Launch(bulletTemplate, bulletSpeed, muzzle, direction, reach);
}
