namespace Magpie.Engine;

/// A state that an animator is in.
public readonly record struct AnimState(string Name, float Time, float Length)
{
    public Key Key => Name;
}

/// Moves the bones below its node by clips.
public sealed class Animator : Component
{
    public AnimController? Controller { get; set; }
    /// Other clips in place of the controller's, for this animator alone.
    public ClipOverrides Overrides { get; } = new();
    public IReadOnlyList<AnimClip> Clips => [];
    public IReadOnlyList<(string Name, Type Kind)> Parameters => [];
    public float Speed { get; set; } = 1;
    /// Goes on during a pause.
    public bool RealTime { get; set; }
    /// Clips carry the whole node along.
    public bool MovesNode { get; set; }

    public void Set(Key name, float value, float damp = 0) { }
    public void Set(Key name, int value) { }
    public void Set(Key name, bool value) { }
    public float GetFloat(Key name) => 0;
    public int GetInt(Key name) => 0;
    public bool GetBool(Key name) => false;
    public void Trigger(Key name) { }
    public void ResetTrigger(Key name) { }
    public bool IsTriggered(Key name) => false;

    public void Play(Key state, int layer = 0, float at = 0) { }
    public void Fade(Key state, float seconds, int layer = 0) { }
    /// The fade lasts a share of the new state's length.
    public void FadeShare(Key state, float share, int layer = 0) { }
    public void Evaluate(float seconds) { }
    public void Rebind() { }

    /// The layer's number, -1 when absent.
    public int Layer(string name) => -1;
    public float Weight(int layer) => 0;
    public void SetWeight(int layer, float weight) { }
    public AnimState Current(int layer = 0) => default;
    public AnimState Next(int layer = 0) => default;
    public bool InTransition(int layer = 0) => false;
}

/// Which clip plays in place of which, by the clip or its name.
public sealed class ClipOverrides
{
    readonly Dictionary<string, AnimClip> clips = [];

    public AnimClip? this[string name]
    {
        get => clips.GetValueOrDefault(name);
        set
        {
            if (value == null) clips.Remove(name);
            else clips[name] = value;
        }
    }

    public void Clear() => clips.Clear();
}

/// Bends an arm until its hand reaches a target.
public sealed class ArmReach : Component
{
    public Node? Upper { get; set; }
    public Node? Lower { get; set; }
    public Node? Hand { get; set; }
    public Node? Target { get; set; }
}

/// How far the reaches below it count: 0 leaves the arms to the clips.
public sealed class Rig : Component
{
    public float Weight { get; set; } = 1;
}

sealed class AnimatorList
{
    public void Frame() { }
}
