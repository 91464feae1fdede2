namespace Magpie.Player;

/// A handful of pellets: the first one flies straight, the others scatter.
public sealed class ShotgunBehavior : BulletGun
{
    double _nextShootTime;

    public override void PlaceGun(BaseCharacterGraphics model) => HangOn(model.ShootGunHolderTransform);

    public override void GunUpdate()
    {
        if (_nextShootTime >= Time.SceneNow || !IsEnemyVisible(out var direction)) return;
        _attackDelay = GetAttackDelay();
        _nextShootTime = ShotAfter(_nextShootTime);
        gunModel?.Kick(.15f, .1f, .15f);
        shootParticleSystem?.Play();
        int pellets = Weapon!.GetCurrentUpgrade().BulletsPerShot.Random();
        // The spread is the whole width of the fan.
        for (int i = 0; i < pellets; i++) Fire(direction, i == 0 ? 0 : RandomSpread() / 2);
        FinishShot(shakesCamera: true);
    }
}
