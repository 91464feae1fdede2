using Magpie.Run;

namespace Magpie.Rivals;

public readonly record struct KillFeedEntry(string KillerName, string VictimName, bool IsLocalPlayerKiller);

/// Tells who has beaten whom, players and rivals.
public static class FakePvpKillFeed
{
    public static event Action<KillFeedEntry>? OnKill;

    /// Only during a run, and nobody without a name.
    public static void ReportKill(string killerName, string victimName, bool isLocalPlayerKiller)
    {
        if (LevelController.IsGameplayActive && !string.IsNullOrWhiteSpace(killerName) && !string.IsNullOrWhiteSpace(victimName)) OnKill?.Invoke(new(killerName, victimName, isLocalPlayerKiller));
    }
}
