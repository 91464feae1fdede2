namespace Magpie.Engine;

/// A value between two others, shown by a bar and moved by the pointer when it is open to it.
public sealed class Slider : Component, IPointerChoice
{
    float value;
    RectNode? fill;

    public float Least { get; set; }
    public float Most { get; set; } = 1;
    public bool Upright { get; set; }
    /// Off for bars that only show something.
    public bool Interactable { get; set; } = true;
    /// Reaches from the start to the value within its parent.
    public RectNode? Fill { get => fill; set { fill = value; Show(); } }
    public event Action<float>? Changed;

    public float Value
    {
        get => value;
        set
        {
            value = Math.Clamp(value, Least, Most);
            if (this.value == value) return;
            this.value = value;
            Show();
            Log.Guard(Changed, value);
        }
    }

    public float Share => Calc.Share(Least, Most, value);

    /// A bar that only shows something lets a list be dragged through it.
    bool IPointerChoice.Hears(Moment moment) => Interactable;

    protected internal override void OnPress(PointerEvent e) => Follow(e);
    protected internal override void OnDrag(PointerEvent e) => Follow(e);

    void Follow(PointerEvent e)
    {
        var way = fill?.Parent as RectNode ?? Rect;
        if (!Interactable || !CanvasGroup.AllowsUseOf(Node) || !way.ToLocalPoint(e.Position, out var at)) return;
        var share = (at - way.Local.Min) / Vector2.Max(way.Local.Size, new(1));
        Value = Calc.Lerp(Least, Most, Upright ? share.Y : share.X);
    }

    void Show()
    {
        if (!fill.Exists()) return;
        fill.AnchorMin = Vector2.Zero;
        fill.AnchorMax = Upright ? new(1, Share) : new(Share, 1);
    }
}
