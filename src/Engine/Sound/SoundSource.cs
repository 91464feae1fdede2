namespace Magpie.Engine;

/// A recording by name.
public sealed class SoundClip
{
    static readonly NameList<SoundClip> all = new("sound", _ => null, name => new(name, 1));

    internal SoundClip(string name, float length)
    {
        Name = name;
        Length = length;
    }

    public string Name { get; }
    public float Length { get; }

    public static implicit operator SoundClip(string name) => all[name];
}

/// Plays a clip. Many sources may play the same one at once.
public sealed class SoundSource : Component
{
    double ends;

    public SoundClip? Clip { get; set; }
    public float Volume { get; set; } = 1;
    public float Pitch { get; set; } = 1;
    /// -1 is left, 1 is right.
    public float Pan { get; set; }
    public bool Loop { get; set; }
    /// Plays on while all others are held.
    public bool IgnoresPause { get; set; }
    /// Ends with the clip's length, also without a loudspeaker.
    public bool Playing => ends > Time.RealNow;

    public void Play() => ends = Loop ? double.PositiveInfinity : Time.RealNow + (Clip?.Length ?? 0) / Math.Max(.01f, Pitch);
    public void Stop() => ends = 0;
}

public static class Sounds
{
    public static bool Paused { get; set; }
}

/// A loudspeaker, lent by the desktop.
public interface ISpeaker
{
}

sealed class SoundDesk
{
    public void Frame() { }
}
