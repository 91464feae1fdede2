namespace Magpie.Engine;

/// What the collision world knows of a collider: where it stood when it was last looked at, and whom it touches.
sealed class ColliderPlace(Collider collider) : MoveListener
{
    public readonly Collider Collider = collider;
    /// None while it takes no part.
    public CollisionWorld? World;

    public Shape Shape;
    public Vector3 Min, Max;
    public int Layer;
    public bool IsTrigger, Swept;
    /// The topmost node above with something that moves it. What hangs below the same one never touches.
    public Node? Mover;

    /// In the list of all.
    public int Index;
    /// Its cells in the grid, and the last search that came by: a collider in several cells is looked at once.
    public CellRange Cells = CellRange.None;
    public int Search;

    /// Waits to be looked at again; has changed since the last touches were told.
    public bool IsNoted, HasChanged;
    /// Where it was when the present step began, and the steps in which that was written down and in which it joined.
    public Vector3 Before;
    public int BeforeStep, JoinedStep;
    /// The last round of touches that looked at it.
    public int Round;
    public Touch? FirstTouch;
    public int TouchCount;
    /// Older colliders that it passes through.
    public List<ColliderPlace>? Ignored;

    public int Id => Collider.Id;

    public override void NoteMoved() => World?.Note(this);

    public bool Ignores(ColliderPlace other) =>
        Id > other.Id ? Ignored != null && Ignored.Contains(other) : other.Ignored != null && other.Ignored.Contains(this);

    public void Add(Touch touch)
    {
        touch.NextOf(this) = FirstTouch;
        FirstTouch = touch;
        TouchCount++;
    }

    public void Remove(Touch touch)
    {
        ref var at = ref FirstTouch;
        while (at != touch) at = ref at!.NextOf(this);
        at = touch.NextOf(this);
        TouchCount--;
    }

    /// The way since the step began, for those that are tested over all of it.
    public Vector3 Way(int step) => Swept && BeforeStep == step ? Shape.Center - Before : default;

    public void LookAgain(int step)
    {
        var old = Shape.Center;
        Shape = Collider.Measure();
        if (JoinedStep == step)
        {
            // Placed after it joined: it comes from nowhere.
            BeforeStep = -1;
        }
        else if (BeforeStep != step)
        {
            Before = old;
            BeforeStep = step;
        }
        var reach = Shape.Reach;
        Min = Shape.Center - reach;
        Max = Shape.Center + reach;
        Layer = Collider.Node.Layer;
        IsTrigger = Collider.IsTrigger;
        Swept = Collider.Swept;
        Mover = null;
        for (var node = Collider.Node; node != null; node = node.Parent)
            if (IsMover(node)) Mover = node;
    }

    static bool IsMover(Node node)
    {
        var components = node.Components;
        for (int i = 0; i < components.Count; i++)
            if (components[i] is Body or NavAgent && !components[i].IsDestroyed) return true;
        return false;
    }
}
