namespace Magpie.Hud;

/// Not built yet: arrows on the ground that lead to the helicopter.
public sealed class ExtractionPathGuide : Component
{
    public static ExtractionPathGuide? Instance => null;
    public void Disable() { }
}
