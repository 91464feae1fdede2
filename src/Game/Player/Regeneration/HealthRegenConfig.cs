using Magpie.Core;

namespace Magpie.Player;

/// How birds recover when nobody bothers them: the player's and the rivals'.
public sealed class HealthRegenConfig : Asset
{
    const string ResourcePath = "Health/HealthRegenConfig";

    readonly float delayAfterDamage = 5, healPerTick = 5, tickInterval = 1;
    readonly int bonusEveryTicks = 5;
    readonly float bonusHealAmount = 10;

    /// Seconds without being hit and without shooting.
    public float DelayAfterDamage => MathF.Max(0, delayAfterDamage);
    public float HealPerTick => MathF.Max(0, healPerTick);
    public float TickInterval => MathF.Max(.05f, tickInterval);
    /// From this tick on each one heals the bonus in addition; 0 is never.
    public int BonusEveryTicks => Math.Max(0, bonusEveryTicks);
    public float BonusHealAmount => MathF.Max(0, bonusHealAmount);

    public static HealthRegenConfig LoadOrCreateDefault() => FeatureConfig.LoadOrDefault<HealthRegenConfig>("HealthRegen", ResourcePath);
}
