namespace Magpie.Run;

/// The first successes of a world are worth the same to everybody.
public static class EarlyRunExperience
{
    static readonly int[] FixedGrants = [200, 225, 230];

    /// Once the run has been counted. Practice brings none.
    public static int Resolve(int defaultXp)
    {
        if (WorldSaveController.WorldIndex == 0) return 0;
        int run = WorldSaveController.RunIndex;
        return run >= 1 && run <= FixedGrants.Length ? FixedGrants[run - 1] : defaultXp;
    }
}
