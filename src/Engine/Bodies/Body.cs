namespace Magpie.Engine;

[Flags]
public enum Axes { None = 0, X = 1, Y = 2, Z = 4, TurnX = 8, TurnY = 16, TurnZ = 32 }

public enum PushKind { Force, Impulse, Acceleration, Speed }

/// What bumped into a body.
public readonly record struct Bump(Collider Other, Body? Body, Vector3 Point, Vector3 Speed);

/// Marks a node that moves. Unless it is kinematic, gravity and pushes move it.
public sealed class Body : Component
{
    public bool Kinematic { get; set; }
    public bool Gravity { get; set; } = true;
    public float Mass { get; set; } = 1;
    /// The share of its speed that it loses in a second.
    public float Damping { get; set; }
    public float AngularDamping { get; set; } = .05f;
    public Axes Frozen { get; set; }
    /// Drawn between its last two steps.
    public bool Smooth { get; set; }
    public bool Collides { get; set; } = true;

    public Vector3 Velocity { get; set; }
    public Vector3 Spin { get; set; }
    public Vector3 Center => Node.Position;
    public bool Asleep => true;

    public void Push(Vector3 push, PushKind kind = PushKind.Force, Vector3? at = null) { }
    public void PushSpin(Vector3 push, PushKind kind = PushKind.Force) { }
    public void Blast(Vector3 center, float force, float radius, float upwards = 0, PushKind kind = PushKind.Impulse) { }
    public void Wake() { }
    public void Sleep() { }
    /// Hangs this body on another, free to swing and twist by so many degrees.
    public void Join(Body parent, Vector3 at, float swing, float twist) { }

    internal override void Join(LoopState loop) => loop.Collision.NoteBelow(Node);
    internal override void Leave(LoopState loop) => loop.Collision.NoteBelow(Node);
}

sealed class BodyWorld
{
    public void Step() { }
}
