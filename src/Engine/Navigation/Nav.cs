namespace Magpie.Engine;

/// A way to walk, kept and used again by who asks for it.
public sealed class NavPath
{
    public List<Vector3> Corners { get; } = [];
    /// False when the goal could not be reached and the way ends as near as it gets.
    public bool Complete { get; internal set; }
}

/// Where one can walk on the present map.
public static class Nav
{
    /// The nearest walkable point within reach.
    public static bool Sample(Vector3 point, float reach, out Vector3 onMesh)
    {
        onMesh = point;
        return true;
    }

    /// The nearest border of the walkable ground.
    public static bool Edge(Vector3 point, out Vector3 border, out float distance)
    {
        border = point;
        distance = float.PositiveInfinity;
        return false;
    }

    public static bool Path(Vector3 from, Vector3 to, NavPath path)
    {
        path.Corners.Clear();
        path.Corners.Add(from);
        path.Corners.Add(to);
        path.Complete = true;
        return true;
    }

    /// Walks straight on; true when a border is in the way, where the walk ends.
    public static bool Ray(Vector3 from, Vector3 to, out Vector3 end)
    {
        end = to;
        return false;
    }
}

/// Makes the ground of a map walkable.
public sealed class NavSurface : Component
{
    public Vector2 Size { get; set; } = new(120, 120);
}

/// Cuts a hole into the walkable ground while it stands still.
public sealed class NavObstacle : Component
{
    public Vector3 Center { get; set; }
    public Vector3 Size { get; set; } = Vector3.One;
}
