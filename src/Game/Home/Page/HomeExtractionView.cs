namespace Magpie.Home;

/// Not built yet: the bar of the player's rank.
public sealed class HomeExtractionView : Component
{
    public void ProcessPendingExtraction(Action onComplete) => onComplete();
    public void RefreshVisuals(bool instant) { }
    public void OpenRankPopup() { }
}
