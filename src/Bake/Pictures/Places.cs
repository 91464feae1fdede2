using SkiaSharp;

namespace Magpie.Bake.Pictures;

/// Pictures of maps and worlds.
static class Places
{
    public static IEnumerable<(string Name, SKBitmap Picture)> Take() => [];
}
