using Magpie.Enemies;

namespace Magpie.Player;

/// Hears who is the closest enemy now.
public interface IEnemyDetector
{
    void OnCloseEnemyChanged(BaseEnemyBehavior? enemy);
}

/// Knows all living enemies around the bird, up to the reach of its gun.
public sealed class EnemyDetector : Component
{
    public List<BaseEnemyBehavior> DetectedEnemies { get; } = [];
    public BaseEnemyBehavior? ClosestEnemy { get; private set; }
    public float DetectorRadius => 0;

    public void Init(IEnemyDetector listener) { }
    public void SetRadius(float radius) { }
    public void Reload() { }
    public void ClearZombiesList() { }
    public void TryAddClosestEnemy(BaseEnemyBehavior? enemy) { }
}
