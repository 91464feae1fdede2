using SkiaSharp;

namespace Magpie.Bake.Pictures;

/// What is far behind the nest and behind some pages, one picture for each weather. Soft, because it is drawn larger than it is.
static class Skies
{
    const int Wide = 270, High = 480;
    /// Without it, enlarged edges show their pixels.
    static readonly SKMaskFilter soft = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, .9f);

    sealed record Look(string Name, string[] Sky, string Cloud, byte Veil, string Sea, string Far, string Near);

    static readonly Look[] all =
    [
        new("day", ["#3FA4F4", "#8FD6FB", "#D8F4FF"], "#FFFFFF", 210, "#5CC4EA", "#9FD8C8", "#7CC98A"),
        new("rain", ["#5F7FA6", "#8AA6C2", "#B9CBD9"], "#DCE5EE", 170, "#6E9DB8", "#8FB0B4", "#759E8E"),
        new("sunset", ["#6A4C9C", "#F2846E", "#FFD98A"], "#FFD0B0", 190, "#E58A7C", "#B5708A", "#8A5A80"),
        new("night", ["#141B46", "#2C3A7E", "#5668B0"], "#5A6AAE", 150, "#33458E", "#2E3B78", "#263066"),
    ];

    public static void AddTo(Atlas atlas)
    {
        foreach (var look in all) atlas.Add("sky/" + look.Name, Wide, High, (g, area) => Draw(g, area, look));
        atlas.Add("sky/sun", 180, 180, (g, _) => Sun(g, "#FFF3B0", "#FFD23F"));
        atlas.Add("sky/low sun", 180, 180, (g, _) => Sun(g, "#FFE0A0", "#FF8A4C"));
        atlas.Add("sky/moon", 150, 150, (g, _) => Moon(g));
    }

    static void Draw(SKCanvas g, SKRect area, Look look)
    {
        const float horizon = 300;
        g.DrawRect(area, Down(0, horizon, look.Sky));
        if (look.Name == "night")
        {
            using var star = new SKPaint { IsAntialias = true, Color = SKColors.White.WithAlpha(230), MaskFilter = soft };
            for (int i = 0; i < 46; i++) g.DrawCircle(i * 97.3f % Wide, 8 + i * 61.7f % (horizon - 60), .7f + i * .37f % 1.1f, star);
        }
        foreach (var (x, y, size) in new[] { (40f, 74f, 1f), (196f, 40f, .8f), (238f, 138f, 1.15f), (96f, 176f, .7f) }) Cloud(g, x, y, size, SKColor.Parse(look.Cloud).WithAlpha(look.Veil));
        g.DrawRect(0, horizon, Wide, High - horizon, Down(horizon, High, look.Sea, look.Sea));
        Hills(g, horizon + 4, 17, 3, look.Far);
        Hills(g, horizon + 14, 11, 8, look.Near);
    }

    /// Islands on the horizon.
    static void Hills(SKCanvas g, float y, float high, float shift, string colour)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = SKColor.Parse(colour), MaskFilter = soft };
        using var line = new SKPath();
        line.MoveTo(0, y);
        for (int x = 0; x <= Wide; x += 3) line.LineTo(x, y - high * MathF.Max(0, MathF.Sin(x * .028f + shift) + .45f * MathF.Sin(x * .071f + shift * 2) - .15f));
        line.LineTo(Wide, y);
        line.Close();
        g.DrawPath(line, paint);
    }

    static void Cloud(SKCanvas g, float x, float y, float size, SKColor colour)
    {
        using var cloud = new SKPath { FillType = SKPathFillType.Winding };
        foreach (var (dx, dy, r) in new[] { (-26f, 4f, 13f), (-8f, -6f, 19f), (14f, -2f, 16f), (30f, 5f, 11f) }) cloud.AddCircle(x + dx * size, y + dy * size, r * size);
        cloud.AddRoundRect(new SKRoundRect(new(x - 38 * size, y + 2 * size, x + 40 * size, y + 17 * size), 8 * size));
        using var paint = new SKPaint { IsAntialias = true, Color = colour, MaskFilter = soft };
        g.DrawPath(cloud, paint);
    }

    static void Sun(SKCanvas g, string light, string dark)
    {
        using var halo = new SKPaint { Shader = SKShader.CreateRadialGradient(new(90, 90), 88, [SKColor.Parse(dark).WithAlpha(150), SKColor.Parse(dark).WithAlpha(0)], SKShaderTileMode.Clamp) };
        using var disc = new SKPaint { IsAntialias = true, Shader = SKShader.CreateLinearGradient(new(60, 40), new(120, 140), [SKColor.Parse(light), SKColor.Parse(dark)], SKShaderTileMode.Clamp) };
        g.DrawRect(0, 0, 180, 180, halo);
        g.DrawCircle(90, 90, 47, disc);
    }

    static void Moon(SKCanvas g)
    {
        using var halo = new SKPaint { Shader = SKShader.CreateRadialGradient(new(75, 75), 73, [new SKColor(190, 205, 255, 110), new SKColor(190, 205, 255, 0)], SKShaderTileMode.Clamp) };
        using var disc = new SKPaint { IsAntialias = true, Shader = SKShader.CreateLinearGradient(new(50, 30), new(100, 120), [SKColor.Parse("#FFFDF0"), SKColor.Parse("#D9DEF6")], SKShaderTileMode.Clamp) };
        using var spot = new SKPaint { IsAntialias = true, Color = SKColor.Parse("#C3CAEA") };
        g.DrawRect(0, 0, 150, 150, halo);
        g.DrawCircle(75, 75, 42, disc);
        foreach (var (x, y, r) in new[] { (62f, 64f, 8f), (88f, 82f, 11f), (70f, 95f, 5f), (92f, 58f, 4f) }) g.DrawCircle(x, y, r, spot);
    }

    static SKPaint Down(float from, float to, params string[] colours) =>
        new() { Shader = SKShader.CreateLinearGradient(new(0, from), new(0, to), [.. colours.Select(c => SKColor.Parse(c))], SKShaderTileMode.Clamp) };
}
