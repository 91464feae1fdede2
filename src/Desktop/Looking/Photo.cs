using StbImageWriteSharp;

namespace Magpie.Desktop;

/// A picture of the game to be looked at.
sealed class Photo(int width, int height, byte[] pixels)
{
    public int Width => width;
    public int Height => height;
    /// Red, green, blue and alpha, row by row from the top.
    public byte[] Pixels => pixels;

    /// Graphics cards count rows from below and leave traces of blending in the fourth channel, which would make the file paler than the window.
    public static Photo FromBelow(int width, int height, byte[] rows, bool keepsAlpha = false)
    {
        var pixels = new byte[rows.Length];
        int row = width * 4;
        for (int y = 0; y < height; y++) rows.AsSpan((height - 1 - y) * row, row).CopyTo(pixels.AsSpan(y * row));
        for (int i = 3; !keepsAlpha && i < pixels.Length; i += 4) pixels[i] = 255;
        return new(width, height, pixels);
    }

    public void Save(string path)
    {
        if (Path.GetDirectoryName(Path.GetFullPath(path)) is { } folder) Directory.CreateDirectory(folder);
        using var file = File.Create(path);
        new ImageWriter().WritePng(pixels, width, height, ColorComponents.RedGreenBlueAlpha, file);
    }
}
