namespace Magpie.Hud;

/// Not built yet: the small map with its pins.
public sealed class MinimapControllerUI : Component
{
    public static MinimapControllerUI? Instance => null;
    public void RegisterTrackable(IMinimapTrackable trackable) { }
    public void UnregisterTrackable(IMinimapTrackable trackable) { }
}
