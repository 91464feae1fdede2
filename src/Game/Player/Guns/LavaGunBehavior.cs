using Magpie.Core;
using Magpie.Items;

namespace Magpie.Player;

/// Lobs things that explode where the target stands.
public sealed class LavaGunBehavior : BulletGun
{
    // Set by the template. Rivals throw as far and as high.
    public float explosionRadius { get; init; } = 3;
    /// Of the arc, for the nearest and for the farthest targets.
    public DuoFloat bulletHeight { get; init; } = new(2.5f, 4.5f);

    readonly DuoInt _bulletDamage = new(0, 0);
    float _shootingRadius;

    public float ExplosionRadius => explosionRadius;
    public DuoFloat BulletHeight => bulletHeight;

    public override void PlaceGun(BaseCharacterGraphics model) => HangOn(model.RocketHolderTransform);

    /// Its arcs go by the reach of the gun before it, because the detector gets its new radius only afterwards.
    public override void Init(CharacterBehaviour? character, WeaponData? weapon)
    {
        _shootingRadius = character.OrNull()?.Targeting.EnemyDetector.OrNull()?.DetectorRadius ?? 0;
        base.Init(character, weapon);
    }

    public override void GunUpdate()
    {
        if (!TryBeginShot(out var direction)) return;
        gunModel?.Kick(.16f, .05f, .25f);
        var target = CharacterBehaviour!.Targeting.ShootTargetTransform;
        for (int left = Weapon!.GetCurrentUpgrade().BulletsPerShot.Random(); left > 0; left--)
        {
            (_bulletDamage.firstValue, _bulletDamage.secondValue) = ((int)GetShotDamage(Damage.firstValue), (int)GetShotDamage(Damage.secondValue));
            TakeBullet<LavaBulletBehavior>(direction).Init(_bulletDamage, _bulletSpeed.Random(), target, -1, false, _shootingRadius, CharacterBehaviour, bulletHeight, explosionRadius);
        }
        FinishShot(shakesCamera: true);
    }
}
