namespace Magpie.Engine;

/// How a surface is painted: one of a few fixed programs with named values.
public sealed class Material
{
    static readonly NameList<Material> all = new("material", name => new(name), name => new(name));
    readonly Dictionary<Key, Vector4> values = [];

    public Material(string shader) => ShaderName = shader;

    public string ShaderName { get; }
    /// Later ones are drawn above earlier ones.
    public int Queue { get; set; } = 2000;

    public static implicit operator Material(string name) => all[name];

    public void Set(Key name, float value) => values[name] = new(value);
    public void Set(Key name, Color value) => values[name] = value;
    public void Set(Key name, Vector4 value) => values[name] = value;
    public Vector4 Get(Key name) => values.GetValueOrDefault(name);
    public bool Has(Key name) => values.ContainsKey(name);
}

/// Values that every surface can read.
public static class Globals
{
    public static void Set(Key name, float value) => LoopState.Now.Picture.Globals[name] = value;
    public static float Get(Key name) => LoopState.Now.Picture.Globals.GetValueOrDefault(name);
}
