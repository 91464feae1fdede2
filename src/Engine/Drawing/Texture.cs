namespace Magpie.Engine;

/// A picture in memory: a page of a baked atlas, or made at run time.
public sealed class Texture(string name, int width, int height, byte[] pixels)
{
    public string Name => name;
    public int Width => width;
    public int Height => height;
    /// Four bytes each: red, green, blue and opacity, the lowest row first. One byte each for letters.
    public byte[] Pixels => pixels;
}
