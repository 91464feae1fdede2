using Magpie.Player;

namespace Magpie.Hud;

/// Not built yet: the health bar that floats above the bird, raiders, bosses and rivals.
public sealed class HealthbarBehaviour : Component
{
    public RectNode HealthBarTransform => Rect;
    public Vector3 HealthbarOffset { get; init; } = new(0, 2.4f, 0);
    public Image? HealthFillImage => null;
    public Color StandardHealthbarColor => Color.White;
    public bool HasIconMarker => false;

    public void Init(Node parentTransform, IHealth targetHealth, bool showAlways, Vector3 defaultOffset, int level, bool isSpecial) { }
    public void FollowUpdate() { }
    public void OnHealthChanged() { }
    public void PlayHitFeedback() { }
    public void RedrawHealth() { }
    public void DisableBar() { }
    public void EnableBar() { }
    public void ForceDisable() { }
    public new void Destroy() => Node.Destroy();
    public void SetIconMarker(Sprite? icon, Color color, float offsetY, Color outlineColor, float outlineDistance) { }
}
