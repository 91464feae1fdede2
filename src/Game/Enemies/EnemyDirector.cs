namespace Magpie.Enemies;

/// Not built yet: keeps a run populated.
public sealed class EnemyDirector : Component
{
    readonly List<BaseEnemyBehavior> _activeEnemies = [];

    public static EnemyDirector? Instance => null;
    /// Everybody alive, in the order of coming.
    public IReadOnlyList<BaseEnemyBehavior> ActiveEnemies => _activeEnemies;
    public void ActivateMapEnemies(IReadOnlyList<BaseEnemyBehavior?> placed) { }
    public void RegisterEnemy(BaseEnemyBehavior enemy) { }
    public void UnregisterEnemy(BaseEnemyBehavior enemy) { }
}
