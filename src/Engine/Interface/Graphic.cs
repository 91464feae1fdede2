namespace Magpie.Engine;

/// Something of the interface that is drawn in its rectangle and can be hit.
public abstract class Graphic : Component
{
    readonly UiMesh mesh = new();
    Color color = Color.White;
    Material? material;
    bool stale = true;

    public Color Color { get => color; set => Change(ref color, value); }

    /// Only for moving backgrounds: each one needs a draw call of its own.
    public Material? Material { get => material; set => Change(ref material, value); }
    /// The topmost one under the pointer is hit, also when nothing of it can be seen.
    public bool TakesInput { get; set; } = true;

    /// Draws into the mesh, which knows the rectangle. The result is kept until the rectangle has another size or Redraw is called.
    protected abstract void OnBuild(UiMesh mesh);
    /// For shapes that don't fill their rectangle; only asked inside it.
    protected virtual bool Hits(Vector2 local) => true;
    /// The size that suits what is shown. FitContent asks for it.
    public virtual Vector2 Measure(float maxWidth = float.PositiveInfinity) => default;

    /// What is shown has changed.
    protected void Redraw()
    {
        stale = true;
        if (Live) Canvas.MarkAt(Node);
    }

    /// For setters of what is shown.
    protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        Redraw();
    }

    /// Darkened by a control that is pressed or off, without touching the colour that others set.
    internal Color Shade
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (Live) Canvas.MarkAt(Node);
        }
    } = Color.White;

    internal bool IsHit(Vector2 local) => Hits(local);

    internal UiMesh Draw(Area area)
    {
        if (!stale && mesh.Area == area) return mesh;
        stale = false;
        mesh.Begin(area);
        try
        {
            OnBuild(mesh);
        }
        catch (Exception error)
        {
            mesh.Begin(area);
            Log.Caught(error, this);
        }
        mesh.Finish();
        return mesh;
    }

    internal override void Settle() => Rect.Graphics = [.. Rect.Graphics.Where(g => !g.IsDestroyed), this];

    internal override void Join(LoopState loop) => Canvas.MarkAt(Node);
    internal override void Leave(LoopState loop) => Canvas.MarkAt(Node);
}
