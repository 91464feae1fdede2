namespace Magpie.Engine;

/// Stands out over the edge of a button: the frame round the selection lies below it.
public sealed class AboveFocusFrame : Component;

/// The ring round what keys and gamepad have selected.
static class FocusFrame
{
    const int Steps = 6;
    const float Gap = 4, Radius = 34, Thickness = 9, Rim = 4;
    static readonly Color32 yellow = Color.Hex("FFE45C"), ink = Color.Hex("1F2547");

    public static void Show(RectNode node, UiPicture picture)
    {
        var sight = Perspective.Of(node);
        var area = node.Local;
        if (!sight.Shows(area)) return;
        Ring(sight, area, Gap - Rim, Thickness + Rim * 2, ink, picture);
        Ring(sight, area, Gap, Thickness, yellow, picture);
    }

    static void Ring(in Perspective sight, Area area, float from, float thickness, Color32 color, UiPicture picture)
    {
        float radius = MathF.Min(Radius, MathF.Min(area.Width, area.Height) / 2);
        picture.Add((Steps + 1) * 4 * 4, default, out var corners);
        var (inner, outer) = (PointAt(0, sight, from), PointAt(0, sight, from + thickness));
        for (int i = 0; i < corners.Length; i += 4)
        {
            var (nextInner, nextOuter) = (PointAt(i / 4 + 1, sight, from), PointAt(i / 4 + 1, sight, from + thickness));
            (corners[i], corners[i + 1], corners[i + 2], corners[i + 3]) = (Corner(inner), Corner(outer), Corner(nextOuter), Corner(nextInner));
            (inner, outer) = (nextInner, nextOuter);
        }

        UiVertex Corner(Vector2 at) => new() { Position = at, Depth = 1, Color = color, Clip = UiClip.None };

        // Round each corner in a few steps, and straight on to the next.
        Vector2 PointAt(int i, in Perspective sight, float away)
        {
            int corner = i / (Steps + 1) % 4;
            float angle = (corner + i % (Steps + 1) / (float)Steps) * MathF.PI / 2;
            var middle = new Vector2(
                corner is 0 or 3 ? area.X + area.Width - radius : area.X + radius,
                corner is 0 or 1 ? area.Y + area.Height - radius : area.Y + radius);
            return sight.At(middle + new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * (radius + away));
        }
    }
}
