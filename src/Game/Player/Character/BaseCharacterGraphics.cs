namespace Magpie.Player;

/// Not built yet: the model of a bird. So far it only says where guns hang.
public abstract class BaseCharacterGraphics : Component
{
    public Animator? CharacterAnimator { get; init; }
    public MeshView? MeshRenderer { get; init; }
    public MovementSettings MovementSettings { get; init; } = new();
    public MovementSettings MovementAimingSettings { get; init; } = new();
    /// It turns towards what it shoots at, not where it walks.
    public bool FaceShootTarget { get; init; } = true;

    // Where wings take hold of guns, for models whose arms reach.
    public ArmReach? LeftHandRig { get; init; }
    public ArmReach? RightHandRig { get; init; }
    public Vector3 LeftHandExtraRotation { get; init; }
    public Vector3 RightHandExtraRotation { get; init; }

    public Node? WeaponsTransform { get; init; }
    public Node? PistolGunHolderTransform { get; init; }
    public Node? SniperGunHolderTransform { get; init; }
    public Node? MinigunHolderTransform { get; init; }
    public Node? ShootGunHolderTransform { get; init; }
    public Node? RocketHolderTransform { get; init; }
    public Node? TeslaHolderTransform { get; init; }

    /// From the death to the page that says so.
    public virtual float GameOverDelay => .5f;

    public void SetShootingAnimation(AnimClip? clip) { }
    public void PlayGadgetAnimation(AnimClip? clip) { }
    public void PlayHangAnimation() { }
    public void PlayHitAnimation() { }
    public void PlayBounceAnimation() { }
    public void PlayUpgradeParticle() { }
    public void PlayPerkParticle() { }
    public void OnShoot() { }
    public void Jump() { }
    public void EnableRig() { }
    public void DisableRig() { }
    public virtual void EnableRagdoll() { }
    public void DisableRagdoll() { }
}
