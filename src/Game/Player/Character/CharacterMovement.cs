namespace Magpie.Player;

/// Not built yet: walks where the player steers.
public sealed class CharacterMovement : Component
{
    public void SetAimingState(bool isAiming) { }
    public void PrepareAimingTarget() { }
}
