using Magpie.Core;

namespace Magpie.Hud;

/// Not built yet: the run is lost, unless the bird gets up again.
public sealed class UIGameOver : UIPage
{
    public override void Init() { }
    public override void PlayShowAnimation() => UIController.OnPageOpened(this);
    public override void PlayHideAnimation() => UIController.OnPageClosed(this);
}
