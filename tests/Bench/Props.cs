namespace Magpie.Bench;

/// 150 crates among 2,000 walls: all kicked about, then all asleep.
static class Props
{
    public static void Run()
    {
        Loop.Start();
        var dice = new Dice(1);
        Vector3 Place(float height) => new(dice.Float(-55, 55), height, dice.Float(-55, 55));
        Put(Layers.Ground, new(0, -1, 0), new BoxCollider { Size = new(200, 2, 200) });
        for (int i = 0; i < 2000; i++)
        {
            var wall = Put(Layers.Obstacle, Place(1), new BoxCollider { Size = new(dice.Float(.5f, 3), dice.Float(1, 4), dice.Float(.5f, 3)) });
            wall.Angles = new(0, dice.Float(0, 360), 0);
        }
        var crates = new List<Body>();
        for (int i = 0; i < 150; i++)
        {
            var body = new Body { Mass = 8, Damping = 1.8f, AngularDamping = .55f, Smooth = true };
            Put(Layers.PhysicsProp, Place(5), new BoxCollider { Size = new(.8f, .9f, .8f) }, body);
            crates.Add(body);
        }
        long began = System.Diagnostics.Stopwatch.GetTimestamp();
        Loop.Frame(Time.Step);
        Console.WriteLine($"RESULT first_step ms={System.Diagnostics.Stopwatch.GetElapsedTime(began).TotalMilliseconds:0.0}");
        int step = 0;
        Tell("kicked", () =>
        {
            if (step++ % 25 == 0)
                foreach (var crate in crates) crate.Velocity = new(dice.Float(-4, 4), 3, dice.Float(-4, 4));
            Loop.Frame(Time.Step);
        });
        Loop.Play(8);
        Tell($"asleep ({crates.Count(c => !c.Asleep)} awake)", () => Loop.Frame(Time.Step));
        Loop.End();

        static void Tell(string name, Action work)
        {
            var meter = Meter.Time(500, 200, work);
            Console.WriteLine($"RESULT {name} us={meter.Median:0.0} most={meter.Most(1):0} alloc={meter.Allocated:0}");
        }
    }

    static Node Put(int layer, Vector3 at, params Component[] components)
    {
        var node = new Node { Layer = layer, Position = at };
        foreach (var component in components) node.Add(component);
        return Scenes.Current.Add(node);
    }
}
