namespace Magpie.Enemies;

/// Not built yet: keeps a run populated.
public sealed class EnemyDirector : Component
{
    public static EnemyDirector? Instance => null;
    public IReadOnlyList<BaseEnemyBehavior> ActiveEnemies => [];
    public void ActivateMapEnemies(IReadOnlyList<BaseEnemyBehavior?> placed) { }
}
