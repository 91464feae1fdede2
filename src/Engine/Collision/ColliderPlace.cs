using Jitter2.Dynamics;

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
    /// The topmost node, from its own up, with something that moves it. Colliders with the same mover never touch.
    public Node? Mover;
    /// The nearest body on its node or above.
    public Body? Body;
    /// What stands for it in the way of bodies, when it has none itself, and the size for which it was made.
    public RigidBody? Solid;
    public (Vector3 Half, float Skin) SolidForm;
    public bool IsSolidNoted;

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
    /// Walkers go round it.
    public bool StandsStill => Mover == null && !IsTrigger;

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

    /// True when more than the place has changed.
    public bool LookAgain(int step)
    {
        var (old, oldLayer, wasTrigger, oldBody) = (Shape, Layer, IsTrigger, Body);
        Shape = Collider.Measure();
        if (JoinedStep == step)
        {
            // Placed after it joined: it comes from nowhere.
            BeforeStep = -1;
        }
        else if (BeforeStep != step)
        {
            Before = old.Center;
            BeforeStep = step;
        }
        var reach = Shape.Reach;
        Min = Shape.Center - reach;
        Max = Shape.Center + reach;
        Layer = Collider.Node.Layer;
        IsTrigger = Collider.IsTrigger;
        Swept = Collider.Swept;
        FindMover();
        return old.Half != Shape.Half || old.Skin != Shape.Skin || oldLayer != Layer || wasTrigger != IsTrigger || oldBody != Body;
    }

    void FindMover()
    {
        Mover = null;
        Body = null;
        for (var node = Collider.Node; node != null; node = node.Parent)
        {
            var components = node.Components;
            for (int i = 0; i < components.Count; i++)
            {
                if (components[i].IsDestroyed) continue;
                if (components[i] is Body body) Body ??= body;
                else if (components[i] is not NavAgent) continue;
                Mover = node;
            }
        }
    }
}
