namespace Magpie.Hud;

/// Something that has a pin on the minimap.
public interface IMinimapTrackable
{
    /// There is one pin for each.
    string TrackableID { get; }
    Vector3 WorldPosition { get; }
    Quaternion WorldRotation { get; }
    Sprite? PinIcon { get; }
    Color PinColor { get; }
    float PinScale { get; }
    bool IsVisible { get; }
    /// The pin turns with it.
    bool TrackRotation { get; }
    /// The pin's colour tells its progress.
    bool ShowProgress { get; }
    float NormalizedProgress { get; }
    bool PlaySpawnPulseOnShow { get; }
    /// 0 leaves it to the pin.
    float HideFadeDuration { get; }
}
