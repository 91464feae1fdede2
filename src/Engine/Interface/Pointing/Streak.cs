namespace Magpie.Engine;

/// Presses that follow each other quickly, by one key or at one place, are for one thing. What has taken its place meanwhile could not be looked at yet: it lets them pass for a moment.
sealed class Streak(LoopState loop)
{
    const double Next = .35, Looked = .6;
    /// A hand that clicks on is never quite still. A share of the window's height.
    const float Slack = .03f;

    InputEvent last;
    double pressedAt = double.NegativeInfinity, changedAt;
    /// Nothing has been pressed by it yet.
    bool isFresh;
    Node? thing;

    /// Whatever a device reports.
    public void Note(in InputEvent e)
    {
        if (e.Kind is not (InputKind.KeyDown or InputKind.PadDown or InputKind.PointerDown)) return;
        bool goesOn = loop.RealTime - pressedAt < Next && e with { Position = last.Position } == last
            && Vector2.Distance(e.Position, last.Position) < Slack * loop.Platform.Screen.Y;
        (last, pressedAt) = (e, loop.RealTime);
        if (!goesOn) (isFresh, thing, changedAt) = (true, null, double.PositiveInfinity);
        else isFresh = false;
    }

    /// Whoever leads the frame on between two presses means what it comes to.
    public void End() => pressedAt = double.NegativeInfinity;

    /// Whether the press of this frame may be for this thing.
    public bool IsFor(Node node)
    {
        if (!isFresh && node != thing)
        {
            changedAt = Math.Min(changedAt, loop.RealTime);
            if (loop.RealTime - changedAt < Looked) return false;
        }
        (thing, changedAt) = (node, double.PositiveInfinity);
        return true;
    }
}
