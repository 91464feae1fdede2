namespace Magpie.Engine;

public enum CanvasKind { Screen, World }

/// A plane that the interface is drawn on: the screen, or a small one in the world.
public sealed class Canvas : Component
{
    public CanvasKind Kind { get; set; }
    public int Order { get; set; }
    /// A nested canvas leaves its parent's place in the order, and its masks.
    public bool OwnOrder { get; set; }
    public bool Visible { get; set; } = true;
    public bool TakesInput { get; set; } = true;
    public Vector2 Reference { get; set; } = new(1080, 1920);
    /// 0 fits the reference to the width, 1 to the height.
    public float Match { get; set; }
    /// From the canvas's units to pixels.
    public float Factor => 1;
}

/// Fades, locks or opens a whole branch.
public sealed class CanvasGroup : Component
{
    public float Alpha { get; set; } = 1;
    public bool Interactable { get; set; } = true;
    public bool BlocksInput { get; set; } = true;
}

/// Something of the interface that is drawn and can be hit.
public abstract class Graphic : Component
{
    public Color Color { get; set; } = Color.White;
    public bool TakesInput { get; set; } = true;
    protected abstract void OnBuild(UiMesh mesh);
    protected virtual bool Hits(Vector2 local) => true;
}

public enum ImageKind { Simple, Sliced, Filled }
public enum FillKind { Horizontal, Vertical, Radial }

public sealed class Image : Graphic
{
    public Sprite? Sprite { get; set; }
    public bool KeepAspect { get; set; }
    public ImageKind Kind { get; set; }
    public FillKind Fill { get; set; }
    public float FillAmount { get; set; } = 1;
    /// Radial fills start at the top.
    public bool Clockwise { get; set; } = true;
    protected override void OnBuild(UiMesh mesh) { }
}

public enum TextAlign { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight }

public sealed class Label : Graphic
{
    public string Text { get; set; } = "";
    public Font Font { get; set; } = "Display";
    public float FontSize { get; set; } = 36;
    public TextAlign Align { get; set; } = TextAlign.Center;
    public bool Wrap { get; set; }
    /// As a share of the letters' size.
    public float Outline { get; set; }
    public Color OutlineColor { get; set; } = Color.Hex("1F2547");
    public Color FaceColor { get; set; } = Color.White;
    public Vector2 Measure(float maxWidth = float.PositiveInfinity) => default;
    protected override void OnBuild(UiMesh mesh) { }
}

public sealed class Button : Component
{
    Action? clicked;

    public bool Interactable { get; set; } = true;
    public event Action Clicked { add => clicked += value; remove => clicked -= value; }
    public void ClearListeners() => clicked = null;

    public void Click()
    {
        if (Live && Interactable) Log.Guard(clicked);
    }
}

public sealed class Slider : Component
{
    public float Value { get; set; }
}

public sealed class Toggle : Component
{
    public bool On { get; set; }
}

public sealed class ScrollView : Component
{
    public RectNode? Content { get; set; }
    public RectNode? Viewport { get; set; }
    public bool Horizontal { get; set; }
    public bool Vertical { get; set; } = true;
    /// How far it is scrolled, 0 to 1 from the lower left.
    public Vector2 Place { get; set; }
    public event Action<Vector2>? Moved;
    public void Halt() => Moved?.Invoke(Place);
}

/// What the pointer did, for the node that it concerns.
public sealed class PointerEvent
{
    public Vector2 Position { get; internal set; }
    /// Since the last event.
    public Vector2 Delta { get; internal set; }
    public Vector2 PressedAt { get; internal set; }
    public int Pointer { get; internal set; }
    public Node? Target { get; internal set; }
}

sealed class PointerDesk
{
    public void Frame() { }
}

sealed class LayoutDesk
{
    readonly UiPicture picture = new();

    public void Frame() { }
    /// The interface as it is now; called when everything of the frame is done.
    public UiPicture Paint() => picture;
}
