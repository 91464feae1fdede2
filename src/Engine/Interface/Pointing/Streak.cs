namespace Magpie.Engine;

/// Presses that follow each other quickly, by one key or at one place, are for one thing. Another one that has come there meanwhile ignores them at first: nobody can have looked at it yet.
sealed class Streak(LoopState loop)
{
    /// The longest time between two of them, and the time that it takes to look at something new.
    const double Gap = .35, TimeToLook = .6;
    /// What comes back after that long may be another one on the same card.
    const double Away = 1;
    /// A hand that clicks on is never quite still. A share of the window's height.
    const float Slack = .03f;

    InputEvent last;
    double pressedAt = double.NegativeInfinity;
    /// The first press may be for anything.
    bool isFirst;
    /// What they have met instead, and since when.
    Node? newcomer;
    double changedAt, metAt;

    /// What the presses are for, if anything.
    public Node? Thing { get; private set; }

    /// Whatever a device reports.
    public void Note(in InputEvent e)
    {
        if (e.Kind is not (InputKind.KeyDown or InputKind.PadDown or InputKind.PointerDown)) return;
        bool goesOn = loop.RealTime - pressedAt < Gap && e with { Position = last.Position } == last
            && Vector2.Distance(e.Position, last.Position) < Slack * loop.Platform.Screen.Y;
        (last, pressedAt) = (e, loop.RealTime);
        isFirst = !goesOn;
        if (isFirst) newcomer = null;
        if (isFirst || loop.RealTime - metAt > Away) Thing = null;
    }

    /// Whoever leads the frame on between two presses means what it comes to.
    public void End() => pressedAt = double.NegativeInfinity;
    /// This press begins another one.
    public void Renew() => isFirst = true;

    /// Whether the press of this frame may be for this thing.
    public bool IsFor(Node node)
    {
        if (!isFirst && node != Thing)
        {
            if (node != newcomer) (newcomer, changedAt) = (node, loop.RealTime);
            if (loop.RealTime - changedAt < TimeToLook) return false;
        }
        (Thing, newcomer, metAt) = (node, null, loop.RealTime);
        return true;
    }
}
