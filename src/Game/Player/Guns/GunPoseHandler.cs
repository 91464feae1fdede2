namespace Magpie.Player;

/// How a gun lies in the hand that holds it.
public struct GunPose(Vector3 localPosition, Vector3 localEulerAngles, Vector3 localScale)
{
    public Vector3 localPosition = localPosition;
    public Vector3 localEulerAngles = localEulerAngles;
    public Vector3 localScale = localScale;
}

/// Moves a gun in its owner's hand: between carrying and aiming, with the steps, and back at each shot.
public sealed class GunPoseHandler : Component
{
    bool? _isAiming;

    public bool IsInAimPose => _isAiming == true;

    public void Init() { }
    public void SetAimState(bool isAiming, bool instant) => _isAiming = isAiming;
    /// Once per frame: where the gun should sway to.
    public void SetBobbingOffset(Vector3 bobPos, Vector3 bobRot) { }
    public void PlayRecoil() { }
    /// Stops it where it is.
    public void Dispose() { }
}
