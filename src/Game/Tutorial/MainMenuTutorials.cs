namespace Magpie.Tutorial;

/// Not built yet: what is explained at home.
public static class MainMenuTutorials
{
    /// Whether one has begun, or the player is on the way to the practice island.
    public static bool HandleTutorials() => false;
}
