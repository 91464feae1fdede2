namespace Magpie.Engine;

/// A part of the interface's picture, by name.
public sealed class Sprite
{
    /// A pink square that nobody can miss.
    static readonly NameList<Sprite> all = new("sprite", AtlasFile.Own.Find, name => new(name, AtlasFile.Own.Find("missing")?.OnAtlas ?? default, new(64, 64)));

    internal Sprite(string name, Area onAtlas, Vector2 size, Vector4 border = default, float pixelsPerUnit = 100)
    {
        Name = name;
        OnAtlas = onAtlas;
        Size = size;
        Border = border;
        PixelsPerUnit = pixelsPerUnit;
    }

    public string Name { get; }
    /// Shares of the whole atlas, 0 to 1.
    public Area OnAtlas { get; }
    public Vector2 Size { get; }
    /// Left, bottom, right and top of a picture that is stretched in its middle only.
    public Vector4 Border { get; }
    public float PixelsPerUnit { get; }

    public static implicit operator Sprite(string name) => all[name];
}
