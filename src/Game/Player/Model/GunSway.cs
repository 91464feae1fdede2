namespace Magpie.Player;

/// Lets a gun sway with the steps of whoever holds it, and the hands follow it.
public sealed class GunSway
{
    float _locomotionPhase;

    public void Update(BaseCharacterGraphics graphics, BaseGunBehavior gun, bool isAiming, float speedPercent)
    {
        _locomotionPhase += (speedPercent > .05f ? speedPercent * 10 : 2) * Time.Delta;
        float a = MathF.Sin(_locomotionPhase), b = MathF.Cos(2 * _locomotionPhase);
        if (gun.poseHandler is { } pose)
        {
            pose.SetAimState(isAiming, instant: true);
            float sway = isAiming ? 0 : speedPercent < 0 ? .02f : MathF.Min(speedPercent, 1) * .08f + .02f;
            pose.SetBobbingOffset(new(0, sway * b * .1f, sway * a * -.3f), new(sway * b * 10, 0, 0));
        }
        gun.UpdateHandRig();
        graphics.UpdateProceduralLeftArm(isAiming, gun.LeftHandWeaponHolder, graphics.LeftHandExtraRotation, speedPercent, a, b, instant: true);
    }
}
