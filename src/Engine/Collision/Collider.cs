namespace Magpie.Engine;

/// A shape that rays hit and others touch.
public abstract class Collider : Component
{
    public Vector3 Center { get; set; }
    /// Touched, but never in the way.
    public bool IsTrigger { get; set; }
    /// Tests the whole way since the last step, so that nothing fast jumps over a thin wall.
    public bool Swept { get; set; }
    /// In the world.
    public abstract Bounds Bounds { get; }
    /// The body that moves it, on its node or above.
    public Body? Body => Node.GetInParents<Body>();

    /// Asks this one alone.
    public bool Ray(Vector3 from, Vector3 direction, float length, out RayHit hit)
    {
        hit = default;
        return false;
    }
}

public sealed class BoxCollider : Collider
{
    public Vector3 Size { get; set; } = Vector3.One;
    public override Bounds Bounds => new(Node.ToWorld(Center), Size);
}

public sealed class SphereCollider : Collider
{
    public float Radius { get; set; } = .5f;
    public override Bounds Bounds => new(Node.ToWorld(Center), new(Radius * 2));
}

/// Stands upright in its node.
public sealed class CapsuleCollider : Collider
{
    public float Radius { get; set; } = .5f;
    /// From end to end, both round caps included.
    public float Height { get; set; } = 2;
    public override Bounds Bounds => new(Node.ToWorld(Center), new(Radius * 2, Height, Radius * 2));
}

public readonly record struct RayHit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance);
