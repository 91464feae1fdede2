namespace Magpie.Core;

/// What effects are put together from, in the colours of the game. An effect waits until it is played and switches itself off at its end.
static class EffectParts
{
    public static readonly Color Ink = Color.Hex("1F2547"), Dust = Color.Hex("E3D3AE"), Earth = Color.Hex("9C7F55"), Smoke = Color.Hex("5B5F7A"), Gold = Color.Hex("FFC62E"),
        Light = Color.Hex("FFF3B0"), Fire = Color.Hex("FF8A2B"), Ember = Color.Hex("F2463F"), Spark = Color.Hex("8FE3FF"), Bolt = Color.Hex("3FA9FF"), Violet = Color.Hex("A95CFF"), Green = Color.Hex("7BEA5B");

    /// Pops up and shrinks away; swells and thins out; opens at once and fades.
    public static readonly Curve Pop = new(new CurveKey(0, .3f, 0, 8), new CurveKey(.18f, 1), new CurveKey(.6f, .85f), new CurveKey(1, 0, -3, 0)),
        Swell = new(new CurveKey(0, .45f, 0, 3), new CurveKey(1, 1.15f)), Open = new(new CurveKey(0, .1f, 0, 4), new CurveKey(1, 1));

    public static Gradient Fading(Color color, float solid = .5f) => new([(0, color)], [(0, color.A), (solid, color.A), (1, 0)]);
    public static Gradient Cooling(Color from, Color to, float solid = .4f) => new([(0, from), (.6f, to)], [(0, 1), (solid, 1), (1, 0)]);

    /// The first part is the effect itself, the others lie below it.
    public static Node Effect(string name, ParticleEffect first, params Node[] others)
    {
        var effect = new Node(name);
        effect.Add(first);
        first.WhenDone = Done.Deactivate;
        foreach (var other in others) effect.Add(other);
        return effect;
    }

    /// For effects whose parts all have places of their own.
    public static ParticleEffect Nothing() => new() { PlayOnEnable = false, Duration = 0 };

    public static Node Part(ParticleEffect effect, Vector3 at = default, Vector3 angles = default)
    {
        var part = new Node("Part") { LocalPosition = at, LocalAngles = angles };
        part.Add(effect);
        return part;
    }

    /// Lies on the ground, a little above it.
    public static Node OnGround(ParticleEffect effect)
    {
        effect.Flat = true;
        return Part(effect, new(0, .06f, 0), new(90, 0, 0));
    }

    /// Flies off along the ground.
    public static Node AlongGround(ParticleEffect effect)
    {
        (effect.Shape, effect.Radius) = (ParticleShape.Ring, MathF.Max(.05f, effect.Radius));
        return Part(effect, new(0, .25f, 0), new(-90, 0, 0));
    }

    /// So many at once.
    public static ParticleEffect Burst(int count, Sprite? sprite, Gradient color, RangeF life, RangeF speed, RangeF size, Curve? sizeByAge = null) => new()
    {
        PlayOnEnable = false,
        Duration = .1f,
        Bursts = [new(0, count)],
        Sprite = sprite,
        Color = color,
        Life = life,
        Speed = speed,
        Size = size,
        SizeByAge = sizeByAge ?? Pop,
        Shape = ParticleShape.Ball,
        Radius = .05f,
        Turn = new(0, 360),
    };

    /// One that stands still and is gone at once.
    public static ParticleEffect Flash(Sprite? sprite, Color color, float life, float size, Curve? sizeByAge = null, float power = 1)
    {
        var flash = Burst(1, sprite, Fading(color, .3f), life, 0, size, sizeByAge ?? Open);
        (flash.Shape, flash.Radius, flash.Power) = (ParticleShape.Point, 0, power);
        return flash;
    }

    public static ParticleEffect Falling(this ParticleEffect effect, float gravity = 9, float drag = 0, RangeF spin = default)
    {
        (effect.Gravity, effect.Drag, effect.Spin) = (gravity, drag, spin);
        return effect;
    }

    public static ParticleEffect Puffs(int count, Color color, RangeF life, RangeF speed, RangeF size)
    {
        var puffs = Burst(count, null, Fading(color with { A = .9f }, .25f), life, speed, size, Swell);
        (puffs.Form, puffs.Drag) = (QuadShape.Puff, 2.5f);
        return puffs;
    }

    public static ParticleEffect Feathers(int count, float speed = 2.6f, float size = .34f) =>
        Burst(count, "particle/feather", Fading(Color.White, .7f), new(.5f, .9f), new(speed * .6f, speed), new(size * .7f, size)).Falling(2.5f, 2.2f, new(-260, 260));
}
