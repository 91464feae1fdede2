using Magpie.Run;

namespace Magpie.Home;

/// Not built yet: the page with the hero and the way into the next run.
public sealed class HomeTabUI : MainTabUI
{
    public override MainTab Tab => MainTab.Home;
    public void RefreshAreaContent() { }
    public void ShowForcedWeather() { }
    public void ShowPreUnlockEnvironment() { }
    public void ShowEnvironment(RunEnvironmentPreset? preset) { }
    public void RefreshAfterUnlockAll() { }
    public void RefreshGodMode() { }
    public void RequestPlay() { }
}
