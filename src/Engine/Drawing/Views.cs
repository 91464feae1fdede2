namespace Magpie.Engine;

/// Something of a node that can be seen.
public abstract class View : Component
{
    /// In the world.
    public abstract Bounds Bounds { get; }
    /// Whether the last picture showed it.
    public bool OnScreen { get; internal set; }
}

/// Shows a mesh, rigid or with bones; the bones become nodes below this one.
public sealed class MeshView : View
{
    Mesh? mesh;

    /// Its bones are there as nodes as soon as the view has its own node.
    public Mesh Mesh
    {
        get => mesh ??= "missing";
        set
        {
            mesh = value;
            if (Node != null) Settle();
        }
    }

    /// One for each bone of the mesh, in its order. Another mesh means another array.
    internal Node[] Bones { get; private set; } = [];

    public Color Tint { get; set; } = Color.White;
    /// Whether it throws one.
    public bool Shadow { get; set; } = true;

    /// An own copy, made when first asked for.
    public Material Material { get; set; } = "lit";
    public Material SharedMaterial { get; set; } = "lit";
    public Material[] Materials { get; set; } = ["lit"];
    public override Bounds Bounds => new(Node.Position, Mesh.Bounds.Size);

    /// A value for this view alone; the material stays as it is. Without a slot it holds for all.
    public void Override(Key name, float value, int slot = -1) { }
    public void Override(Key name, Color value, int slot = -1) { }
    public void Override(Key name, Vector4 value, int slot = -1) { }
    public void ClearOverrides() { }

    /// Grows the bones. Those that are there from another mesh are taken over, with all that hangs on them.
    internal override void Settle()
    {
        if (mesh == null) return;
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
}

/// A picture in the world, flat or upright as its node is turned.
public sealed class SpriteView : View
{
    public Sprite? Sprite { get; set; }
    public Color Color { get; set; } = Color.White;
    public int Order { get; set; }
    public override Bounds Bounds => new(Node.Position, Vector3.One);
}

/// A ribbon that follows its node.
public sealed class Trail : View
{
    public float Time { get; set; } = .2f;
    public float StartWidth { get; set; } = .1f;
    public float EndWidth { get; set; }
    public Gradient Color { get; set; } = Gradient.Of(Engine.Color.White, Engine.Color.White with { A = 0 });
    public bool Emitting { get; set; } = true;
    public override Bounds Bounds => new(Node.Position, Vector3.One);

    /// Forgets the way so far: a pooled bullet would draw a streak from its last place.
    public void Clear() { }
}

/// A ribbon through points in the world.
public sealed class Line : View
{
    public List<Vector3> Points { get; } = [];
    public float Width { get; set; } = .1f;
    public Color Color { get; set; } = Engine.Color.White;
    public override Bounds Bounds => new(Node.Position, Vector3.One);
}

/// The light from above, shining along its node.
public sealed class Sun : Component
{
    public Color Color { get; set; } = Color.White;
    public float Strength { get; set; } = 1;
}

/// Light and colours of a whole scene.
public sealed class SceneLook
{
    public Color Ambient { get; set; } = new(.62f, .72f, .86f);
    public Color Fog { get; set; } = new(.70f, .85f, .95f);
    public float Exposure { get; set; } = .3f;
    public Color Filter { get; set; } = Color.White;
    public float Contrast { get; set; } = 8;
    public float Saturation { get; set; } = 5;
}
