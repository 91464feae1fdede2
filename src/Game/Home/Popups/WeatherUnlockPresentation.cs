namespace Magpie.Home;

/// Not built yet: what the popup of a new rank or weather says.
public sealed class WeatherUnlockPresentation : Asset;
