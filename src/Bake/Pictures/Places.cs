using Magpie.Art;
using SkiaSharp;

namespace Magpie.Bake.Pictures;

/// Postcards of the worlds.
static class Places
{
    const int Wide = 560, High = 400;

    /// The tiles of ground that are seen, where the camera looks, how many metres lie across the picture, and what stands there.
    sealed record Card(string World, string Map, int[] Tiles, Vector3 At, float Metres, params (string Model, float X, float Z, float Turn)[] Things);

    static readonly Card[] cards =
    [
        new("Driftwood Cove", "Map 1", [2, 3, 4, 6, 7, 8, 10, 11, 12], new(9.5f, 0, -47.5f), 26,
            ("hero/Pica", 3.5f, -50.5f, 160), ("world/palm", 10, -43, 0), ("world/palm bent", 14.5f, -49, 30), ("world/palm", -3.5f, -45, 70), ("world/boat red", 11, -52, 60), ("world/parasol", 6, -46, 0),
            ("chest/Regular", 6.3f, -51.5f, 190), ("world/driftwood", 1, -54, 20), ("world/crab pot", 13.2f, -46.6f, 30), ("world/tree wide", -3, -38, 0), ("world/bush flowers", 7, -40, 0), ("world/net rack", 15, -42, 70)),
        new("Harbour Island", "Map 2A", [31, 32, 33, 38, 39, 40, 45, 46, 47], new(1, 0, 64), 34,
            ("hero/Biscuit", 1, 59, 160), ("raider/Gull", -3.5f, 62.5f, 200), ("world/lighthouse", 13.5f, 59, 190), ("world/house middle red", -13, 59.5f, 180), ("world/house small blue", -5.5f, 52.5f, 180), ("world/market stall red", 7, 57, 180),
            ("world/crate", 4.8f, 66, 20), ("world/crate", 5.6f, 64.5f, 50), ("world/barrel", 4.2f, 64.6f, 0), ("world/bollard", -6, 67, 0), ("world/palm", -18.5f, 64, 0), ("world/palm bent", 19, 62, 40), ("world/fruit box", 5, 56, 20),
            ("world/net rack", -5, 65.5f, 0), ("world/lamp post", -2.5f, 57, 0)),
    ];

    public static IEnumerable<(string Name, SKBitmap Picture)> Take() => cards.AsParallel().AsOrdered().Select(c => ("place/" + c.World, Take(c)));

    static SKBitmap Take(Card card)
    {
        SoftCamera.Thing[] things =
        [
            .. card.Tiles.Select(t => new SoftCamera.Thing(Catalogue.Models[$"ground/{card.Map} {t}"](), Matrix4x4.Identity)),
            .. card.Things.Select(t => new SoftCamera.Thing(Catalogue.Models[t.Model](), Matrix4x4.CreateRotationY(t.Turn * MathF.PI / 180) * Matrix4x4.CreateTranslation(t.X, 0, t.Z))),
        ];
        var view = new SoftCamera.View(new(-.25f, -.78f, 1));
        var (right, up, _) = view.Axes;
        return Album.Photo(card.World, things.Select(t => t.Model), () => Framed(SoftCamera.Photo(things, Wide, High, view, new(Vector3.Dot(card.At, right), Vector3.Dot(card.At, up)), card.Metres, shadows: true)));
    }

    /// With round corners and the dark line that all pictures have.
    static SKBitmap Framed(SKBitmap photo)
    {
        var card = new SKBitmap(photo.Width, photo.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var canvas = new SKCanvas(card);
        var edge = SKRect.Create(4, 4, photo.Width - 8, photo.Height - 8);
        canvas.Save();
        canvas.ClipRoundRect(new SKRoundRect(edge, 38), antialias: true);
        canvas.DrawBitmap(photo, 0, 0);
        canvas.Restore();
        using var ink = new SKPaint { IsAntialias = true, Color = Paint.Ink, Style = SKPaintStyle.Stroke, StrokeWidth = 8 };
        canvas.DrawRoundRect(edge, 38, 38, ink);
        canvas.Flush();
        return card;
    }
}
