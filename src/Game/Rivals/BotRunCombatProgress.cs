namespace Magpie.Rivals;

/// Not built yet: how a rival bird grows in a run.
public sealed class BotRunCombatProgress : Component
{
    public void AwardEnemyKill(int xpAmount) { }
}
