namespace Magpie.Engine;

/// Questions to the world of colliders. They see the present places, also of what moved in this frame.
public static class Physics
{
    public static bool Ray(Vector3 from, Vector3 direction, float length, LayerMask mask, out RayHit hit, bool triggers = true)
    {
        hit = default;
        return false;
    }

    /// Nearest first.
    public static int RayAll(Vector3 from, Vector3 direction, float length, LayerMask mask, Span<RayHit> hits, bool triggers = true) => 0;
    public static int SphereCastAll(Vector3 from, Vector3 direction, float length, float radius, LayerMask mask, Span<RayHit> hits, bool triggers = true) => 0;
    /// One entry for each collider, oldest first; what does not fit is left out.
    public static int Overlap(Vector3 center, float radius, LayerMask mask, Span<Collider> found, bool triggers = true) => 0;
    public static int OverlapCapsule(Vector3 a, Vector3 b, float radius, LayerMask mask, Span<Collider> found, bool triggers = true) => 0;
    public static void IgnoreLayers(int a, int b, bool ignore = true) { }
    public static void IgnorePair(Collider a, Collider b, bool ignore = true) { }
}

sealed class CollisionWorld
{
    public void StepTouches() { }
}
