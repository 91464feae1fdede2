using Magpie.Core;
using Magpie.Run;

namespace Magpie.Hud;

/// The keys of a run. They count only while it is being played, and a gamepad that leads through the bag does nothing else.
static class RunKeys
{
    public static bool Pressed(KeyCode key, GamepadButtonType pad) =>
        GameController.IsGameActive && Time.Scale > 0 && (Input.Pressed(key) || !IsInBag && GamepadControl.WasButtonPressedThisFrame(pad));

    static bool IsInBag => AdvancedBagUI.Instance.OrNull() is { IsOpen: true };
}
