namespace Magpie.Engine;

/// Looks at the world from its node. The live one is the main camera.
public sealed class Camera : Component
{
    /// From top to bottom, in degrees.
    public float Fov { get; set; } = 60;
    public float Near { get; set; } = .3f;
    public float Far { get; set; } = 200;
    /// The ground bends away from this camera.
    public bool Curved { get; set; }

    public static Camera? Main
    {
        get
        {
            foreach (var camera in LoopState.Now.LiveLists.Of<Camera>()) return camera;
            return null;
        }
    }

    /// x and y run from 0 to 1 across the screen, z is the depth: 0 or less at or behind the camera.
    public Vector3 ToViewport(Vector3 point) => default;
    public Vector3 ToScreen(Vector3 point) => default;
    public (Vector3 From, Vector3 Direction) Ray(Vector2 screenPoint) => (Node.Position, Node.Forward);
}
