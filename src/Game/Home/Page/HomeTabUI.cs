using Magpie.Core;
using Magpie.Run;

namespace Magpie.Home;

/// The page with the hero and the way into the next run.
public sealed class HomeTabUI : MainTabUI
{
    const float OverlayFade = .3f;

    // Set by the template.
    public required RectNode _safeAreaRectTransform { get; init; }
    public required Button _tapToPlayButton { get; init; }

    public override MainTab Tab => MainTab.Home;

    protected override void OnCreate()
    {
        base.OnCreate();
        NotchSaveArea.RegisterRectTransform(_safeAreaRectTransform);
        _tapToPlayButton.Clicked += RequestPlay;
    }

    public void RefreshAreaContent() { }
    public void ShowForcedWeather() { }
    public void ShowPreUnlockEnvironment() { }
    public void ShowEnvironment(RunEnvironmentPreset? preset) { }
    public void RefreshAfterUnlockAll() { }
    public void RefreshGodMode() { }

    public void RequestPlay()
    {
        SetInteractable(false);
        AudioController.AudioClips?.buttonSound.Play();
        _tapToPlayButton.Node.Punch(-.1f, .2f, 1).BindTo(this).OnDone(ExecuteGameTransition);
    }

    static void ExecuteGameTransition() => Overlay.ChangeScene("Game", OverlayFade);
}
