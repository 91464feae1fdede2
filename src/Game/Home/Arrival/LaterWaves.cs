namespace Magpie.Home;

/// Not built yet: points fly to the season pass. Until then they stay pending.
public sealed class SeasonPassRewardView : Component
{
    public void ProcessPendingSeasonPass(Action? onComplete) => onComplete?.Invoke();
}

/// Not built yet: the crate on the home page fills. Until then its share stays pending.
public sealed class HomeBlackMarketView : Component
{
    public void PlayPendingRewardsSequence(Action? onComplete) => onComplete?.Invoke();
}

/// Not built yet: a gift for newcomers. Until then it is closed at once.
public sealed class StarterPackPopupUI : Component, IPopupWindow
{
    public bool IsOpened => false;
    public void Hide() { }
    public void Show(Action? onClosed, Action? onTaken) => onClosed?.Invoke();
}
