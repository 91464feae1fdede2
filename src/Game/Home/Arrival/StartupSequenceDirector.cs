namespace Magpie.Home;

/// Not built yet: presents what the last run has brought.
public sealed class StartupSequenceDirector : Component
{
    public static StartupSequenceDirector? Instance => null;
    public void PlayStartupSequence() { }
}
