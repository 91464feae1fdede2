namespace Magpie.Engine;

/// A corner of a mesh. It hangs on one bone.
public struct Vertex
{
    public Vector3 Position, Normal;
    public Color32 Color;
    /// How much the surface shines, glows by itself, and lies open to the sky: 0 to 255.
    public byte Gloss, Glow, Open, Bone;
}

/// A bone of a model at rest. Its axes are the model's own.
public readonly record struct Bone(string Name, int Parent, Vector3 Pivot);

/// A shape to draw: baked under a name, or made at run time.
public sealed class Mesh
{
    static readonly NameList<Mesh> all = new("mesh", Find, name => Box(name, pink, .5f));
    static readonly Color32 pink = new(255, 60, 200);

    public Mesh(Vertex[] vertices, int[] indices, Bone[]? bones = null, string name = "")
    {
        Vertices = vertices;
        Indices = indices;
        Bones = bones ?? [];
        Name = name;
        var (min, max) = vertices.Length == 0 ? default : (vertices[0].Position, vertices[0].Position);
        foreach (var v in vertices) (min, max) = (Vector3.Min(min, v.Position), Vector3.Max(max, v.Position));
        Bounds = Bounds.Between(min, max);
    }

    public string Name { get; }
    public Vertex[] Vertices { get; }
    public int[] Indices { get; }
    public Bone[] Bones { get; }
    public Bounds Bounds { get; }

    /// A coarser one for when it is small on the screen; itself when there is none.
    internal Mesh Small => small ??= MeshFile.Has(Name + MeshFile.Small) ? all[Name + MeshFile.Small] : this;
    Mesh? small;

    public static implicit operator Mesh(string name) => all[name];

    /// "cube" is a white one round its own middle; "missing" is what is drawn for a name that does not exist.
    static Mesh? Find(string name) => name switch
    {
        "cube" => Box(name, new(255, 255, 255), 0),
        "missing" => Box(name, pink, .5f),
        _ => MeshFile.Read(name),
    };

    /// A cube of one metre, standing on the ground when it is lifted by half of that.
    static Mesh Box(string name, Color32 color, float lift)
    {
        var vertices = new List<Vertex>();
        var indices = new List<int>();
        ReadOnlySpan<Vector3> sides = [Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitZ];
        foreach (var side in sides)
        {
            var across = side.Y == 0 ? Vector3.UnitY : Vector3.UnitZ;
            var along = Vector3.Cross(across, side);
            int first = vertices.Count;
            foreach (var (x, y) in ((int, int)[])[(-1, -1), (-1, 1), (1, 1), (1, -1)])
                vertices.Add(new() { Position = (side + along * x + across * y) / 2 + Vector3.UnitY * lift, Normal = side, Color = color, Open = 255 });
            indices.AddRange([first, first + 2, first + 1, first, first + 3, first + 2]);
        }
        return new([.. vertices], [.. indices], null, name);
    }
}
