using Magpie.Core;
using Magpie.Items;

namespace Magpie.Hud;

/// Not built yet: shows what a run has brought home.
public sealed class UIComplete : UIPage
{
    public void SetData(ExtractionResult result) { }

    public override void Init() { }
    public override void PlayShowAnimation() => UIController.OnPageOpened(this);
    public override void PlayHideAnimation() => UIController.OnPageClosed(this);
}
