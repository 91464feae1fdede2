namespace Magpie.Run;

public enum RunEnvironmentLightMode { Default = 0, RainyDay = 1, Night = 2, Sunset = 3 }

/// The weather of a run.
public sealed class RunEnvironmentPreset : Asset
{
    public RunEnvironmentLightMode lightMode { get; init; }
}

/// Not built yet: changes the weather. Until then it is always the ordinary day.
public sealed class RunEnvironmentController : Component
{
    public static RunEnvironmentController? Instance => null;
    public void ApplyForCurrentRun() { }
    public void ResetEnvironment() { }
    public static RunEnvironmentPreset? ResolveCurrentPreset() => null;
}
