namespace Magpie.Core;

/// <summary>How high marks, rings and lights must lie above the ground, so that a floor on it doesn't hide them.</summary>
public static class Floors
{
    /// <summary>Wooden floors rise 4.5 cm.</summary>
    public const float AbovePlanks = .06f;
    /// <summary>Helicopter pads rise 14.5 cm.</summary>
    public const float AbovePads = .155f;
}
