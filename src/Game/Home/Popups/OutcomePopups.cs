using Magpie.Core;

namespace Magpie.Home;

/// After the first run that was won. Comes once.
public sealed class FirstWinPopupUI : ActionPopupUI
{
    public override void Show(Action? onClosed = null)
    {
        base.Show(onClosed);
        Cheer();
    }
}

/// After the first run that was lost. Comes once.
public sealed class FirstLossPopupUI : ActionPopupUI
{
    public override void Show(Action? onClosed = null)
    {
        base.Show(onClosed);
        AudioController.AudioClips?.buttonSound.Play();
        Haptic.Play(Haptic.HAPTIC_MEDIUM);
    }
}
