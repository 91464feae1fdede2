namespace Magpie.Enemies;

/// Not built yet: one of the three who guard the best chest.
public abstract class BaseBossBehaviour : BaseEnemyBehavior
{
    public override bool IsBoss => true;
    public bool IsSpawning => false;
}
