using Magpie.Core;

namespace Magpie.Home;

/// A window with something to take.
public abstract class OfferBasePopupUI : BasePopupUI
{
    bool isTaken;

    protected virtual void GrantReward() { }

    public override void Show(Action? onClosed = null)
    {
        isTaken = false;
        base.Show(onClosed);
    }

    /// Once in each showing: the button can still be hit while the window leaves.
    protected void TakeOffer()
    {
        if (isTaken || !IsOpened) return;
        isTaken = true;
        GrantReward();
        Haptic.Play(Haptic.HAPTIC_HARD);
        Hide();
    }
}
