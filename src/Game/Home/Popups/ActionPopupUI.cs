using Magpie.Core;

namespace Magpie.Home;

/// A window whose one button only closes it: what comes next is its caller's business.
public abstract class ActionPopupUI : BasePopupUI
{
    public required Button _actionButton { get; init; }
    /// Confetti for good news.
    public ParticleEffect? _confetti { get; init; }

    protected override void OnCreate()
    {
        base.OnCreate();
        if (_closeButtons.Contains(_actionButton)) return;
        _actionButton.Clicked += OnCloseButtonClicked;
        _closeButtons.Add(_actionButton);
    }

    protected void Cheer()
    {
        _confetti.OrNull()?.Play();
        AudioController.AudioClips?.upgrade.Play();
        Haptic.Play(Haptic.HAPTIC_HARD);
    }
}
