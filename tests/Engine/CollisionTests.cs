namespace Magpie.EngineTests;

public sealed class CollisionTests : EngineTest
{
    const float Blur = .003f;   // who passes nearer than this may count either way

    readonly List<Collider> all = [];

    /// Shapes of every kind, turned, stretched by a parent, on three layers, partly far outside the usual map.
    void Scatter(Dice dice, int count, float reach)
    {
        for (int i = 0; i < count; i++)
        {
            var parent = Spawn("Parent");
            parent.LocalRotation = dice.Rotation();
            parent.LocalScale = new(dice.Float(.5f, 2));
            var node = parent.Child("Shape");
            node.Position = new(dice.Float(-reach, reach), dice.Float(-2, 4), dice.Float(-reach, reach));
            node.LocalRotation = dice.Rotation();
            node.LocalScale = new(dice.Float(.5f, 2), dice.Float(.5f, 2), dice.Float(.5f, 2));
            node.Layer = dice.Int(6, 9);
            var center = dice.InSphere();
            bool big = dice.Int(0, 15) == 0;
            float Side() => big ? dice.Float(10, 40) : dice.Float(.1f, 3);
            Collider shape = dice.Int(0, 3) switch
            {
                0 => new BoxCollider { Center = center, Size = new(Side(), Side(), Side()) },
                1 => new SphereCollider { Center = center, Radius = Side() / 2 },
                _ => new CapsuleCollider { Center = center, Radius = Side() / 3, Height = Side() },
            };
            shape.IsTrigger = dice.Int(0, 2) == 0;
            all.Add(node.Add(shape));
        }
    }

    static bool Asked(Collider shape, LayerMask mask, bool triggers) => mask.Has(shape.Node.Layer) && (triggers || !shape.IsTrigger);

    [Theory]
    [InlineData(1, 100, 25)]
    [InlineData(2, 200, 60)]
    [InlineData(3, 500, 200)]    // beyond the grid's edge
    public void Rays_casts_and_overlaps_agree_with_a_slow_search(int seed, int count, float reach)
    {
        var dice = new Dice((ulong)seed);
        Scatter(dice, count, reach);
        var hits = new RayHit[500];
        var found = new Collider[500];
        int met = 0;
        for (int round = 0; round < 150; round++)
        {
            var mover = dice.Pick(all).Node;
            mover.Position += dice.InSphere() * 20;
            mover.Parent!.Rotation = dice.Rotation();

            var mask = dice.Int(0, 2) == 0 ? LayerMask.All : LayerMask.Of(6, 8);
            bool triggers = dice.Int(0, 2) == 0;
            var from = new Vector3(dice.Float(-reach, reach), dice.Float(-2, 4), dice.Float(-reach, reach)) * 1.2f;
            var direction = round % 10 == 0 ? -Vector3.UnitY : Calc.Unit(dice.OnSphere() with { Y = dice.Float(-.2f, .2f) });
            float length = dice.Float(1, reach * 2), radius = dice.Float(.1f, 2);

            // A ray is a ball without size that does not see where it starts.
            count = Physics.RayAll(from, direction * 3, length, mask, hits, triggers);
            Compare(hits.AsSpan(0, count), 0);
            Assert.Equal(count > 0, Physics.Ray(from, direction, length, mask, out var first, triggers));
            if (count > 0) Assert.Same(hits[0].Collider, first.Collider);
            count = Physics.SphereCastAll(from, direction, length, radius, mask, hits, triggers);
            Compare(hits.AsSpan(0, count), radius);
            met += count;

            void Compare(Span<RayHit> hits, float radius)
            {
                for (int i = 1; i < hits.Length; i++) Assert.True(hits[i - 1].Distance <= hits[i].Distance);
                foreach (var shape in all)
                {
                    float missed = SlowSearch.Roll(shape, from, direction, length, radius, out float at);
                    int place = -1;
                    for (int i = 0; i < hits.Length; i++)
                        if (hits[i].Collider == shape) place = i;
                    if (!Asked(shape, mask, triggers) || missed > Blur || radius == 0 && at == 0)
                    {
                        Assert.True(place < 0, $"{shape.GetType().Name} was missed by {missed} and hit all the same");
                        continue;
                    }
                    if (missed > 0 || SlowSearch.Roll(shape, from, direction, length, radius - Blur, out _) > 0) continue;
                    Assert.True(place >= 0, $"{shape.GetType().Name} was not seen at {at}");
                    var hit = hits[place];
                    Assert.InRange(hit.Distance, at - .05f, at + .05f);
                    Assert.InRange(SlowSearch.Distance(shape, hit.Point + hit.Normal * .01f), at == 0 ? 0 : .005f, at == 0 ? radius + .01f : .015f);
                    Assert.True(Vector3.Dot(hit.Normal, direction) <= .001f);
                }
            }

            var way = direction * dice.Float(0, 5) * (round % 2);
            count = Physics.OverlapCapsule(from, from + way, radius, mask, found, triggers);
            for (int i = 1; i < count; i++) Assert.True(found[i - 1].Id < found[i].Id);
            foreach (var shape in all)
            {
                float away = SlowSearch.Roll(shape, from, Calc.Unit(way), way.Length(), radius, out _);
                if (away is > 0 and < Blur) continue;
                bool touches = Asked(shape, mask, triggers) && away == 0;
                if (touches && SlowSearch.Roll(shape, from, Calc.Unit(way), way.Length(), radius - Blur, out _) > 0) continue;
                Assert.Equal(touches, found.AsSpan(0, count).Contains(shape));
            }
        }
        Assert.True(met > 100, "too little was hit to prove anything");
    }

    [Fact]
    public void Full_buffers_keep_the_nearest_hits_and_the_oldest_colliders()
    {
        for (int i = 5; i > 0; i--) Spawn($"{i}", new SphereCollider()).Position = new(i * 2, 0, 0);
        var hits = new RayHit[3];
        Assert.Equal(3, Physics.RayAll(default, Vector3.UnitX, 100, LayerMask.All, hits));
        Assert.Equal(["1", "2", "3"], hits.Select(h => h.Collider.Node.Name));
        var found = new Collider[3];
        Assert.Equal(3, Physics.Overlap(default, 100, LayerMask.All, found));
        Assert.Equal(["5", "4", "3"], found.Select(c => c.Node.Name));
    }

    public static TheoryData<Change> Changes => [.. Enum.GetValues<Change>()];
    public enum Change { Moved, ParentMoved, Resized, OtherLayer, Disabled, SwitchedOff, ParentSwitchedOff, Destroyed, ParentDestroyed }

    [Theory]
    [MemberData(nameof(Changes))]
    public void Queries_see_a_change_at_once(Change change)
    {
        var parent = Spawn("Parent");
        var shape = parent.Child("Shape", new(3, 0, 0)).Add(new SphereCollider());
        Assert.True(Physics.Ray(default, Vector3.UnitX, 10, LayerMask.Rays, out _));
        switch (change)
        {
            case Change.Moved: shape.Node.Position += Vector3.UnitY; break;
            case Change.ParentMoved: parent.Angles = new(0, 20, 0); break;
            case Change.Resized: shape.Center = new(0, .5f, 0); shape.Radius = .4f; break;
            case Change.OtherLayer: shape.Node.Layer = Layers.Volume; break;
            case Change.Disabled: shape.Enabled = false; break;
            case Change.SwitchedOff: shape.Node.Active = false; break;
            case Change.ParentSwitchedOff: parent.Active = false; break;
            case Change.Destroyed: shape.Destroy(); break;
            case Change.ParentDestroyed: parent.Destroy(); break;
        }
        Assert.False(Physics.Ray(default, Vector3.UnitX, 10, LayerMask.Rays, out _));
    }
}
