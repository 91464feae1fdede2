namespace Magpie.Player;

/// Not built yet: a body that is hit lights up.
public sealed class CharacterBodyHitFeedback
{
    public void Bind(Component owner) { }
    public void SetupHitVfx(Node? parent, Template? hitVfx, float localOffsetY, float scale) { }
    public void RefreshMaterials(Node? searchRoot) { }
    /// Not again within the interval. Whether anything was seen.
    public bool Play(float minInterval, float flashDuration) => false;
    public void ResetMaterials() { }
    public void Dispose() { }
}
