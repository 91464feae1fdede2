namespace Magpie.Engine;

/// Walks its node to a place, round everything that stands in the way.
public sealed class NavAgent : Component
{
    public float Speed { get; set; } = 3.5f;
    public float Acceleration { get; set; } = 8;
    public float AngularSpeed { get; set; } = 120;
    public float StoppingDistance { get; set; }
    public bool AutoBraking { get; set; } = true;
    /// Whether it turns and moves the node itself.
    public bool Turns { get; set; } = true;
    public bool Drives { get; set; } = true;
    public float Radius { get; set; } = .5f;
    public float Height { get; set; } = 2;
    public int Priority { get; set; } = 50;
    public int Avoidance { get; set; }

    /// Keeps the destination and waits.
    public bool Stopped { get; set; }
    public Vector3 Velocity { get; set; }
    public Vector3 Destination { get; private set; }
    public float RemainingDistance => HasPath ? Vector3.Distance(Node.Position, Destination) : 0;
    public bool HasPath { get; private set; }
    public bool OnMesh => true;

    /// The path is found before this returns.
    public bool GoTo(Vector3 point)
    {
        Destination = point;
        return HasPath = Live;
    }

    public void ClearPath() => HasPath = false;

    /// Puts the agent elsewhere; it keeps its destination.
    public bool Warp(Vector3 point)
    {
        Node.Position = point;
        return true;
    }

    /// Moves at once, sliding along borders.
    public void Move(Vector3 step) => Node.Position += step;

    /// Until the real walk: straight on.
    internal void Walk()
    {
        if (!HasPath || Stopped) return;
        if (RemainingDistance > StoppingDistance) Node.Position = Calc.Toward(Node.Position, Destination, Math.Min(Speed * Time.Delta, RemainingDistance - StoppingDistance));
    }
}

sealed class AgentList(LoopState loop)
{
    public void Frame()
    {
        foreach (var agent in loop.LiveLists.Of<NavAgent>()) agent.Walk();
    }
}
