namespace Magpie.Engine;

/// A rectangle of the interface: its place follows from its parent's by anchors.
public class RectNode(string name = "Rect") : Node(name)
{
    /// The part of the parent that it hangs on, as shares from the lower left.
    public Vector2 AnchorMin { get; set; } = new(.5f, .5f);
    public Vector2 AnchorMax { get; set; } = new(.5f, .5f);
    public Vector2 Pivot { get; set; } = new(.5f, .5f);
    /// From the anchors' point to the pivot.
    public Vector2 Anchored { get; set; }
    /// Added to the anchored area.
    public Vector2 Size { get; set; } = new(100, 100);
    public Vector2 OffsetMin { get; set; }
    public Vector2 OffsetMax { get; set; }

    /// Around the pivot.
    public Area Local => new(-Size.X * Pivot.X, -Size.Y * Pivot.Y, Size.X, Size.Y);
    /// In pixels.
    public Area OnScreen => default;

    /// Lower left, upper left, upper right, lower right.
    public void Corners(Span<Vector3> world) { }
    public bool Contains(Vector2 screenPoint) => false;
    public bool ToLocalPoint(Vector2 screenPoint, out Vector2 local)
    {
        local = default;
        return false;
    }

    /// Fills the parent.
    public void Stretch() { }
    /// Finishes the layout below now instead of at the frame's end.
    public void Arrange() { }
}
