namespace Magpie.Hud;

/// Grows about its corner in a wide window: there is room, and its small words would be hard to read.
public sealed class RoomyWidget : Component
{
    /// In narrower windows four large weapons and two large gadgets would lie on each other.
    const float WideEnough = 1.28f;

    public required float Scale { get; init; }
    /// Where it stands then, when that is another place.
    public Vector2? Place { get; init; }

    Vector2 home;

    protected override void OnCreate() => home = Rect.Anchored;

    protected override void OnEnable()
    {
        Screen.Resized += Fit;
        Fit();
    }

    protected override void OnDisable() => Screen.Resized -= Fit;

    void Fit()
    {
        bool isWide = Screen.Size.X > Screen.Size.Y * WideEnough;
        Rect.LocalScale = new(isWide ? Scale : 1);
        Rect.Anchored = isWide ? Place ?? home : home;
    }
}
