namespace Magpie.Hud;

/// Not built yet: a pin on the minimap.
public sealed class MinimapTracker : Component
{
    public Sprite? pinIcon { get; set; }
    public Color pinColor { get; set; } = Color.White;
    public float pinScale { get; set; } = 1;
    public bool IsVisible { get; set; } = true;
    public bool ShowProgress { get; set; }
    public float NormalizedProgress { get; set; }
    public float LoopPulseScale { get; set; } = 1;
    public float LoopPulseDuration { get; set; }

    public void RefreshVisuals() { }
    public void SetVisibility(bool visible, bool playRevealAnimation) => IsVisible = visible;
}
