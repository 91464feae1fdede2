namespace Magpie.Engine;

/// Questions to the world of colliders. They see the present places, also of what moved in this frame.
/// Triggers are found unless they are left out, and disabled colliders never.
/// Arrays are emptied behind what was found: one that is kept would keep the whole island of an old find in memory.
public static class Physics
{
    static CollisionWorld World => LoopState.Now.Collision;

    /// The nearest one in the way. A collider in which the ray starts is not seen.
    public static bool Ray(Vector3 from, Vector3 direction, float length, LayerMask mask, out RayHit hit, bool triggers = true)
    {
        hit = default;
        return World.Ray(from, direction, length, mask, new(ref hit), triggers) > 0;
    }

    /// Nearest first; what does not fit is left out.
    public static int RayAll(Vector3 from, Vector3 direction, float length, LayerMask mask, Span<RayHit> hits, bool triggers = true) =>
        World.Ray(from, direction, length, mask, hits, triggers);

    /// All that a rolling ball would meet, nearest first. What it touches from the start counts, at distance 0.
    public static int SphereCastAll(Vector3 from, Vector3 direction, float length, float radius, LayerMask mask, Span<RayHit> hits, bool triggers = true) =>
        World.SphereCast(from, direction, length, radius, mask, hits, triggers);

    /// One entry for each collider, oldest first; what does not fit is left out.
    public static int Overlap(Vector3 center, float radius, LayerMask mask, Span<Collider> found, bool triggers = true) =>
        World.Overlap(center, default, radius, mask, found, triggers);

    /// The capsule reaches from ball to ball round the two points.
    public static int OverlapCapsule(Vector3 a, Vector3 b, float radius, LayerMask mask, Span<Collider> found, bool triggers = true) =>
        World.Overlap(a, b - a, radius, mask, found, triggers);

    /// Whether two layers touch, until the loop ends.
    public static void IgnoreLayers(int a, int b, bool ignore = true) => World.IgnoreLayers(a, b, ignore);
    public static void IgnorePair(Collider a, Collider b, bool ignore = true) => CollisionWorld.IgnorePair(a, b, ignore);
}
