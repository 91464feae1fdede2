namespace Magpie.Run;

/// Not built yet: which weathers the player has reached. Until then the sun shines.
public static class WeatherUnlockProgress
{
    public enum Tier { SunnyOnly = 0, Rain = 1, Sunset = 2, Night = 3 }

    public static int UnlockedTier => 0;
    public static void ForceTier(int tier, bool forceNextRun) { }
}
