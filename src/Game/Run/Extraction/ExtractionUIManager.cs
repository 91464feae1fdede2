namespace Magpie.Run;

/// Not built yet: the cheer across the screen when the bird takes off.
public sealed class ExtractionUIManager : Component
{
    public static ExtractionUIManager? Instance => null;
    public void ShowExtractionComplete() { }
}
