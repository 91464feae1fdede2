using Magpie.Core;
using Magpie.Items;

namespace Magpie.Player;

/// A gun that fires by itself at whatever its owner aims at.
public abstract class BaseGunBehavior : Component
{
    public AnimClip? characterShootAnimation { get; init; }
    public GunPoseHandler? poseHandler { get; init; }
    public GunHolder gunHolder { get; init; } = new();
    public Node? shootPoint { get; init; }

    public CharacterBehaviour? CharacterBehaviour { get; private set; }
    public WeaponData? Weapon { get; private set; }
    public DuoInt Damage { get; protected set; } = new(0, 0);

    public Node? LeftHandWeaponHolder => null;
    public bool SupportsLaserSight => false;
    public bool IsInShootingAimPose => poseHandler is { IsInAimPose: true };

    public virtual void Init(CharacterBehaviour? character, WeaponData? weapon) => (CharacterBehaviour, Weapon) = (character, weapon);
    public virtual void OnLevelLoaded() => RecalculateDamage();
    /// In every physics step while its owner may fight.
    public virtual void GunUpdate() { }
    /// For a new life.
    public abstract void Reload();
    /// Before another gun takes its place.
    public abstract void OnGunUnloaded();
    /// Hangs the gun where the model holds guns of its kind.
    public abstract void PlaceGun(BaseCharacterGraphics model);
    public abstract void RecalculateDamage();
    public virtual void PlayBounceAnimation() { }

    public void InitCharacter(BaseCharacterGraphics model) { }
    public void UpdateHandRig() { }
    public void SetAimState(bool hasTarget) => poseHandler?.SetAimState(hasTarget, instant: false);
    public void PlayUpgradeParticle() { }
    public void UpdateExternalLaserSight(bool show, Vector3 aimDirection, Color? color, float? maxDistance) { }
}
