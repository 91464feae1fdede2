namespace Magpie.Hud;

/// Not built yet: points from the screen's edge at what lies beyond it.
public sealed class OffScreenIndicatorManager : Component
{
    public static OffScreenIndicatorManager? Instance => null;

    public void AddTarget(Node target, Sprite? icon, string label, bool extractionStyle = false) { }
    public void RemoveTarget(Node target) { }
    public void UpdateTargetProgress(Node target, float progress, bool isVisible) { }
    public void SetStatusLabel(Node target, string statusLabel) { }
    public void ClearStatusLabel(Node target) { }
}
