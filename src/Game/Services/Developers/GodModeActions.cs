namespace Magpie.Services;

/// Not built yet: what people who work on the game grant themselves.
public static class GodModeActions
{
    public static void ApplySessionEffects() { }
}
