namespace Magpie.Player;

/// Not built yet: gives the bird its model.
public sealed class CharacterGraphicsController : Component
{
    public BaseCharacterGraphics? Graphics => null;

    public void SetGraphics(Template? model, bool playParticle, bool playAnimation) { }
    /// A shot kicks the gun back.
    public void OnShoot() { }
    public void HitEffect() { }
    public void RefreshBodyHitFeedback() { }
    public void Jump() { }
}

/// Not built yet: moves the model of a bird.
public sealed class TinyBirdClipDriver : Component
{
    /// The wing with the gun is up.
    public bool IsAimReady => false;

    /// Rivals and the hero at home have a target and a gun of their own.
    public void SetExternalAimTarget(Node? target) { }
    public void SetExternalGun(BaseGunBehavior? gun) { }
    public void SnapAimSmoothingToExternalTarget() { }
    public bool IsMuzzleAlignedToAimTarget(float maxYawDegrees) => false;
    public void ApplyShotLayerNow() { }
    public void CopyGameplayConfigFrom(TinyBirdClipDriver? source) { }
    public void EnsureRuntimeBindings(AnimController? preferredController) { }

    public float GetLevelUpCelebrationDuration() => 0;
    public void PlayLevelUpCelebration(AnimClip? clipOverride, float speedOverride) { }
    public void StopLevelUpCelebration() { }

    public void SetPoseOverridesSuppressed(bool suppressed) { }
    public void PlayInsertionFlight() { }
    public void StopInsertionFlight() { }

    public void PlayDeathAnimation() { }
    public void ResetFromDeath() { }

    /// Reaches for a thing and stows it away.
    public void PlayPickupStow(Vector3 grabWorldPoint) { }
    public void CancelPickupStow() { }
}
