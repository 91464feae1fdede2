namespace Magpie.Rivals;

/// Who may hurt whom, for those who know nothing else of rivals.
public static class FakePvpSettings
{
    /// The player and rivals, and rivals among each other.
    public static bool FriendlyFireEnabled { get; set; } = true;
    public static bool EnemiesCanDamageBotsEnabled { get; set; } = true;
    /// From beyond the edge of the screen nobody shoots at the player, neither rivals nor raiders.
    public static bool RequireOnScreenToRangedFireAtPlayer { get; set; } = true;

    public static void Apply(FakePvpBotConfig? config)
    {
        FriendlyFireEnabled = config is { FriendlyFire: true };
        EnemiesCanDamageBotsEnabled = config is { EnemiesCanDamageBots: true };
        RequireOnScreenToRangedFireAtPlayer = config is not { RequireOnScreenToRangedFireAtPlayer: false };
    }
}
