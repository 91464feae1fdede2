namespace Magpie.Enemies;

/// Not built yet: everybody who guards the loot. So far they can only be beaten.
public class BaseEnemyBehavior : Component
{
    public static event Action<BaseEnemyBehavior>? OnDiedEvent;

    public EnemyType EnemyType { get; init; }
    public Node? LastAttacker { get; set; }
    public bool HasPlayerAssistDamage => LastAttacker != null;

    public void OnDeath() => OnDiedEvent?.Invoke(this);
}
