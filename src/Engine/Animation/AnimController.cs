namespace Magpie.Engine;

/// Marks the function that builds a controller; an animator names it.
[AttributeUsage(AttributeTargets.Method)]
public sealed class ControllerAttribute(string name) : Attribute
{
    public string Name => name;
}

/// The states of a kind of model and how one leads to the next.
public sealed class AnimController(string name)
{
    static readonly MarkedFunctions<ControllerAttribute, AnimController> functions = new(mark => mark.Name);
    static readonly NameList<AnimController> all = new("controller", n => functions.Find(n)?.Invoke(), n => new(n));

    public string Name => name;

    public static implicit operator AnimController(string name) => all[name];

    public AnimController Float(params ReadOnlySpan<string> names) => this;
    public AnimController Int(params ReadOnlySpan<string> names) => this;
    public AnimController Bool(params ReadOnlySpan<string> names) => this;
    public AnimController Trigger(params ReadOnlySpan<string> names) => this;

    /// Later layers lie over earlier ones, on the bones below the one named.
    public AnimLayer Layer(string name, string? below = null, float weight = 1) => new(this, name);
}

public sealed class AnimLayer(AnimController controller, string name)
{
    public string Name => name;

    public AnimLayer State(string name, AnimClip? clip = null) => this;
    /// A state that blends clips by two parameters, each clip at its place on the plane.
    public AnimLayer Plane(string name, string x, string y, params ReadOnlySpan<(float X, float Y, string Clip)> clips) => this;
    /// The last state plays as fast as a parameter says.
    public AnimLayer SpeedBy(string parameter) => this;
    public AnimTransition From(string state) => new(this);
    public AnimTransition FromAny() => new(this);
    public AnimController Controller => controller;
}

/// A way from one state to another.
public sealed class AnimTransition(AnimLayer layer)
{
    public AnimTransition To(string state) => this;
    /// While a bool is so; several conditions must all hold.
    public AnimTransition When(string parameter, bool value = true) => this;
    public AnimTransition When(string parameter, Func<float, bool> test) => this;
    /// When a trigger is set; the transition uses it up.
    public AnimTransition On(string trigger) => this;
    /// When the clip has played to its end.
    public AnimTransition AtEnd() => this;
    public AnimTransition Fade(float seconds) => this;
    public AnimLayer Layer => layer;
}
