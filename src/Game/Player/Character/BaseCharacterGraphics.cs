namespace Magpie.Player;

/// Not built yet: the model of a bird. So far it only says where guns hang.
public abstract class BaseCharacterGraphics : Component
{
    public Node? PistolGunHolderTransform { get; init; }
    public Node? SniperGunHolderTransform { get; init; }
    public Node? MinigunHolderTransform { get; init; }
    public Node? ShootGunHolderTransform { get; init; }
    public Node? RocketHolderTransform { get; init; }
    public Node? TeslaHolderTransform { get; init; }

    public void SetShootingAnimation(AnimClip? clip) { }
    public void PlayGadgetAnimation(AnimClip? clip) { }
    public void EnableRig() { }
    public void DisableRig() { }
}
