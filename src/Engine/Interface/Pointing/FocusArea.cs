namespace Magpie.Engine;

/// Arrow keys and the gamepad move among the buttons below this node while it is the topmost such area that can be seen.
/// A page or popup without one leaves those keys to the game.
public sealed class FocusArea : Component
{
    /// Where they begin; else at the first button from above.
    public RectNode? First { get; set; }
    /// Where they were when a window opened above.
    internal RectNode? Last { get; set; }

    internal override void Leave(LoopState loop) => Last = null;
}
