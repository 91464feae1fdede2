using Magpie.Core;
using Magpie.Player;

namespace Magpie.Rivals;

/// How a rival looks: a hero's model that walks, aims, shoots and flinches as the player's does.
public sealed class FakePvpBotVisuals : Component
{
    const float MovingFrom = .05f, UsualTurning = 1.5f;
    const float HitInterval = .11f, HitFlashTime = .25f;
    const float Level = 1e-4f;

    static readonly Key SpeedHash = "Speed", MovementSpeedHash = "Movement Speed", IsRunningHash = "IsRunning", RunningHash = "Running", ShotHash = "Shot", HitHash = "Hit";

    readonly CharacterBodyHitFeedback _bodyHitFeedback = new();
    readonly GunSway _gunSway = new();
    IReadOnlyList<Animator> _allAnimators = [];
    Animator? _animator;
    BaseCharacterGraphics? _characterGraphics;
    TinyBirdClipDriver? _birdDriver;
    BaseGunBehavior? _gun;
    ParticleEffect? _muzzleFlash;
    Node? _weaponKnockbackTransform;
    TweenCase? _shootKnockbackTween;
    bool _isMoving;

    Node BodyRoot => (_characterGraphics.OrNull()?.CharacterAnimator ?? _animator.OrNull())?.Node ?? Node;

    #region Dressing

    public void Init(BaseCharacterGraphics? characterGraphics, Animator? animator, IReadOnlyList<Animator>? allAnimators, Animator? fallbackAnimator, CharacterBehaviour? playerCharacter)
    {
        _characterGraphics = characterGraphics;
        _allAnimators = allAnimators ?? [];
        _animator = animator ?? _allAnimators.FirstOrDefault();
        foreach (var each in _allAnimators)
        {
            each.Enabled = true;
            each.Controller ??= fallbackAnimator.OrNull()?.Controller;
        }
        _birdDriver = characterGraphics?.Node.Get<TinyBirdClipDriver>();
        _bodyHitFeedback.Bind(this);
        // Nobody's: as the player's model it would aim at the player's targets, and its steps would be heard at the player's feet.
        characterGraphics?.Init(null);
        RefreshHitFlashMaterials();
    }

    public void BindBirdDriver(TinyBirdClipDriver? driver) => _birdDriver = driver ?? _birdDriver;

    public void SetupHitVfx(FakePvpBotConfig config)
    {
        _bodyHitFeedback.SetupHitVfx(BodyRoot, config.HitVfxPrefab, config.HitVfxLocalOffsetY, config.HitVfxScale);
        RefreshHitFlashMaterials();
    }

    /// Whenever it has been given something else to wear or to hold.
    public void RefreshHitFlashMaterials() => _bodyHitFeedback.RefreshMaterials(BodyRoot);

    /// What it holds is only seen: its shots are made elsewhere.
    public void BindBirdGun(BaseGunBehavior? gun)
    {
        _gun = gun;
        _birdDriver.OrNull()?.SetExternalGun(gun);
        // A flame would burn on.
        _muzzleFlash = gun?.shootPoint?.GetInChildren<ParticleEffect>(inactive: true) is { Loop: false } flash ? flash : null;
    }

    /// For models that hold no gun of their own.
    public void SetWeaponKnockbackTransform(Node? weaponTransform)
    {
        if (_characterGraphics == null) _weaponKnockbackTransform = weaponTransform;
    }

    protected override void OnDestroy()
    {
        _shootKnockbackTween.KillActive();
        _bodyHitFeedback.Dispose();
    }

    #endregion

    #region Moving

    public void SetMoveState(float normalizedSpeed)
    {
        float speed = Calc.Clamp01(normalizedSpeed);
        bool isMoving = speed > MovingFrom, wasMoving = _isMoving;
        _isMoving = isMoving;
        if (_characterGraphics.OrNull() is { } graphics)
        {
            if (isMoving && !wasMoving) graphics.OnMovingStarted();
            if (isMoving) graphics.OnMoving(speed, Node.Forward, false);
            else if (wasMoving) graphics.OnMovingStoped();
        }
        else if (_animator.Exists())
        {
            _animator.Set(SpeedHash, speed);
            _animator.Set(MovementSpeedHash, speed);
            _animator.Set(IsRunningHash, isMoving);
            _animator.Set(RunningHash, isMoving);
        }
    }

    /// Birds carry their guns on the wing, which moves by itself.
    public void UpdateProceduralAnimations(bool isAiming, float speedPercent, BaseGunBehavior? weapon)
    {
        if (_characterGraphics is not TinyBirdCharacterGraphics && _characterGraphics.Exists() && weapon.Exists()) _gunSway.Update(_characterGraphics, weapon, isAiming, speedPercent);
    }

    /// It never leans, whatever has pushed it.
    protected override void OnLateFrame()
    {
        if (MathF.Abs(Node.Forward.Y) + MathF.Abs(Node.Right.Y) < Level) return;
        var ahead = Calc.Flat(Node.Forward);
        if (ahead.LengthSquared() < Level) ahead = Calc.Flat(Node.Up);
        Node.Rotation = Quat.Look(ahead);
    }

    #endregion

    #region Fighting

    public void PlayShot()
    {
        if (_characterGraphics.OrNull() is { } graphics) graphics.OnShoot();
        else _animator.OrNull()?.Trigger(ShotHash);
        _muzzleFlash.OrNull()?.Play();
        PlayWeaponKnockback();
    }

    void PlayWeaponKnockback()
    {
        _gun.OrNull()?.gunModel?.Kick(.14f, .03f, .15f);
        if (_weaponKnockbackTransform.OrNull() is not { } weapon) return;
        _shootKnockbackTween.KillActive();
        weapon.LocalPosition = default;
        _shootKnockbackTween = weapon.DOLocalMoveZ(-.3f, .2f).SetEasing(Ease.Type.BackOut).OnComplete(BringWeaponBack);
    }

    void BringWeaponBack() => _shootKnockbackTween = _weaponKnockbackTransform.OrNull()?.DOLocalMoveZ(0, .3f, .2f).SetEasing(Ease.Type.BackOut);

    public void PlayHitEffect()
    {
        _bodyHitFeedback.Play(HitInterval, HitFlashTime);
        if (_characterGraphics.OrNull() is { } graphics) graphics.PlayHitAnimation();
        else _animator.OrNull()?.Trigger(HitHash);
    }

    public void SetBirdAimTarget(Node? target) => _birdDriver.OrNull()?.SetExternalAimTarget(target);
    public void SnapBirdAimSmoothing() => _birdDriver.OrNull()?.SnapAimSmoothingToExternalTarget();
    public bool IsBirdMuzzleAligned(float maxYawDegrees) => _birdDriver.OrNull()?.IsMuzzleAlignedToAimTarget(maxYawDegrees) ?? true;
    /// How fast it follows what it aims at, as a share in a second.
    public float GetBodyAimRotationSpeed() => MathF.Max(.01f, _characterGraphics.OrNull()?.MovementAimingSettings.RotationSpeed ?? UsualTurning);

    #endregion
}
