using Magpie.Core;

namespace Magpie.Hud;

/// Not built yet: what the player sees during a run.
public sealed class UIGame : UIPage
{
    public Button? PauseButton => null;
    public Joystick? Joystick => null;
    public RectNode? FloatingTextHolder => null;

    public override void Init() { }
    public override void PlayShowAnimation() => UIController.OnPageOpened(this);
    public override void PlayHideAnimation() => UIController.OnPageClosed(this);

    public void UpdateCoinsText(int newAmount) { }
}
