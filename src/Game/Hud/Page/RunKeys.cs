using Magpie.Core;
using Magpie.Run;

namespace Magpie.Hud;

/// The keys of a run. They count only while it is being played.
static class RunKeys
{
    public static bool Pressed(KeyCode key, GamepadButtonType pad) =>
        GameController.IsGameActive && Time.Scale > 0 && (Input.Pressed(key) || GamepadControl.WasButtonPressedThisFrame(pad));
}
