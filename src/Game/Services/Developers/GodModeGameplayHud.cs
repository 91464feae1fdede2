namespace Magpie.Services;

/// Not built yet: a developer can hide what lies over the game.
public static class GodModeGameplayHud
{
    public static bool ShouldHideGameplayVisuals => false;
    public static void Apply() { }
}
