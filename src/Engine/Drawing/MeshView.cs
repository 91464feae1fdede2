namespace Magpie.Engine;

/// Shows a mesh, rigid or with bones. The bones are nodes below this one: things hang on them, clips and code turn them.
public sealed class MeshView() : View(lit)
{
    static readonly Material[] lit = ["lit"];

    Mesh mesh = "missing";

    int placing = -1;
    Vector3 center;
    float radius;

    public Mesh Mesh
    {
        get => mesh;
        set
        {
            mesh = value;
            placing = -1;
            Group = null;
            if (Node != null) Settle();
        }
    }

    public Color Tint { get; set; } = Color.White;
    /// Whether it throws one.
    public bool Shadow { get; set; } = true;
    /// One for each bone of the mesh, in its order. Another mesh means another array.
    internal Node[] Bones { get; private set; } = [];

    public override Bounds Bounds
    {
        get
        {
            var (middle, _) = Ball();
            if (Bones.Length > 0) return new(middle, mesh.Bounds.Size * Vector3.Abs(Node.Scale));
            var matrix = Node.Matrix;
            var size = mesh.Bounds.Size;
            var reach = Vector3.Abs(new(matrix.M11, matrix.M12, matrix.M13)) * size.X + Vector3.Abs(new(matrix.M21, matrix.M22, matrix.M23)) * size.Y + Vector3.Abs(new(matrix.M31, matrix.M32, matrix.M33)) * size.Z;
            return new(middle, reach);
        }
    }

    internal MeshGroup? Group;
    internal Vector4 X, Y, Z;

    /// Grows the bones, as soon as the view has its node: a template finds "Weapon_R" in the next line.
    /// Those that are there from another mesh are taken over, with all that hangs on them.
    internal override void Settle()
    {
        var joints = mesh.Bones;
        var nodes = joints.Length == 0 ? [] : new Node[joints.Length];
        for (int i = 0; i < joints.Length; i++)
        {
            var (name, parent, pivot) = joints[i];
            var above = parent < 0 ? Node : nodes[parent];
            nodes[i] = above.Find(name) ?? above.Child(name);
            nodes[i].LocalPosition = parent < 0 ? pivot : pivot - joints[parent].Pivot;
        }
        Bones = nodes;
    }

    /// The ball round all of it.
    internal (Vector3 Center, float Radius) Ball()
    {
        if (Node.Placing == placing) return (center, radius);
        var matrix = Node.Matrix;
        placing = Node.Placing;
        X = new(matrix.M11, matrix.M21, matrix.M31, matrix.M41);
        Y = new(matrix.M12, matrix.M22, matrix.M32, matrix.M42);
        Z = new(matrix.M13, matrix.M23, matrix.M33, matrix.M43);
        center = Vector3.Transform(mesh.Bounds.Center, matrix);
        var scale = Vector3.Abs(Node.Scale);
        radius = mesh.Bounds.Size.Length() / 2 * MathF.Max(scale.X, MathF.Max(scale.Y, scale.Z));
        // A wing that is stretched out leaves the bounds at rest.
        if (Bones.Length > 0) radius *= 1.5f;
        return (center, radius);
    }

    /// From the model at rest to the world, bone by bone.
    internal void WriteBones(Span<Vector4> rows)
    {
        for (int i = 0; i < Bones.Length; i++)
        {
            var matrix = Bones[i].Matrix;
            matrix.Translation -= Vector3.TransformNormal(mesh.Bones[i].Pivot, matrix);
            rows[i * 3] = new(matrix.M11, matrix.M21, matrix.M31, matrix.M41);
            rows[i * 3 + 1] = new(matrix.M12, matrix.M22, matrix.M32, matrix.M42);
            rows[i * 3 + 2] = new(matrix.M13, matrix.M23, matrix.M33, matrix.M43);
        }
    }
}
