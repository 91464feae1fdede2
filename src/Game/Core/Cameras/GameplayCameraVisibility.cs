namespace Magpie.Core;

/// What the player can see.
public static class GameplayCameraVisibility
{
    /// Always, while no run is shown.
    public static bool IsTransformOnScreen(Node? target, float verticalOffset) =>
        target.Exists() && RunAudioHearing.IsWorldPositionAudible(target.Position + Vector3.UnitY * verticalOffset);

    /// The margin is a share of the screen beyond its edges.
    public static bool IsWorldPositionOffScreen(Vector3 worldPosition, float viewportMargin, float verticalOffset)
    {
        if ((CameraController.MainCamera ?? Camera.Main.OrNull()) is not { } camera) return true;
        var seen = camera.ToViewport(worldPosition + Vector3.UnitY * verticalOffset);
        float margin = MathF.Max(0, viewportMargin);
        return seen.Z < 0 || seen.X < -margin || seen.X > 1 + margin || seen.Y < -margin || seen.Y > 1 + margin;
    }
}
