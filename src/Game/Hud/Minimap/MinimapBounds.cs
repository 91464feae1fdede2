namespace Magpie.Hud;

/// Not built yet: the part of the world that a map covers.
public sealed class MinimapBounds : Component
{
    public static MinimapBounds? Instance => null;
    public float SoftZone => 0;

    /// How far the camera may go.
    public bool TryGetCameraXZLimits(out float minX, out float maxX, out float minZ, out float maxZ)
    {
        (minX, maxX, minZ, maxZ) = (0, 0, 0, 0);
        return false;
    }
}
