namespace Magpie.Home;

/// How the pages of the nest share out the room of a window.
static class PageRoom
{
    /// Kept free for the counters above and the tabs below.
    public const float Top = 150, Floor = 176;
    /// From here on two parts find room beside each other.
    const float Wide = 2100;
    /// What is made for a phone may be larger on a wide screen.
    const float Largest = 1.3f, LargestFrom = 3250;

    public static bool IsWide(float width) => width >= Wide;
    public static float Scale(float width) => IsWide(width) ? Math.Clamp(width * Largest / LargestFrom, 1, Largest) : 1;

    /// By its lower left corner. What is scaled covers as much of the screen all the same.
    public static void Put(RectNode part, float x, float y, float wide, float high, float scale)
    {
        part.AnchorMin = part.AnchorMax = part.Pivot = default;
        (part.Anchored, part.Size, part.LocalScale) = (new(x, y), new Vector2(wide, high) / scale, new(scale, scale, 1));
    }
}
