namespace Magpie.Engine;

/// A motion of a model's bones, with the moments at which something happens.
public sealed class AnimClip
{
    static readonly NameList<AnimClip> all = new("clip", _ => null, name => new(name, 1, false));

    internal AnimClip(string name, float length, bool loops, (float Time, string Name)[]? events = null)
    {
        Name = name;
        Length = length;
        Loops = loops;
        Events = events ?? [];
    }

    public string Name { get; }
    public float Length { get; }
    public bool Loops { get; }
    public IReadOnlyList<(float Time, string Name)> Events { get; }

    public static implicit operator AnimClip(string name) => all[name];
}
