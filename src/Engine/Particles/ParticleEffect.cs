namespace Magpie.Engine;

public enum Done { Nothing, Deactivate, Destroy }

/// Throws out small pictures that fly, change and fade. Every call reaches all effects below it too.
public sealed class ParticleEffect() : View(plain)
{
    static readonly Material[] plain = ["sprite"];

    public float Duration { get; set; } = 1;
    public bool Loop { get; set; }
    public RangeF Life { get; set; } = new(1, 1);
    public RangeF Size { get; set; } = new(1, 1);
    public Gradient Color { get; set; } = Gradient.Of(Engine.Color.White);
    public float RateByWay { get; set; }
    public float Gravity { get; set; }
    public bool RealTime { get; set; }
    public bool PlayOnEnable { get; set; } = true;
    public Done WhenDone { get; set; }
    public bool Alive => false;
    public bool Emitting => false;
    public float LongestLife => Life.Max;
    public override Bounds Bounds => new(Node.Position, Vector3.One);

    public void Play() { }
    /// Living particles go on to their end unless they are cleared.
    public void Stop(bool clear = false) { }

    internal void Write(Quads quads, in Shot shot, in Paint paint) { }
}

/// From a smallest to a largest value.
public readonly record struct RangeF(float Min, float Max)
{
    public static implicit operator RangeF(float value) => new(value, value);
    public float At(float share) => Min + (Max - Min) * share;
}
