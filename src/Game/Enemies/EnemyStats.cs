namespace Magpie.Enemies;

/// Not built yet: how strong an enemy is.
public sealed class EnemyStats
{
    /// Of the ring that marks it as the player's target.
    public float TargetRingSize => 1;
}
