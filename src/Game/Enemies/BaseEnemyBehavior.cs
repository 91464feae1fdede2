using Magpie.Player;

namespace Magpie.Enemies;

/// Not built yet: everybody who guards the loot. So far they can only be beaten.
public class BaseEnemyBehavior : Component, IHealth
{
    public static event Action<BaseEnemyBehavior>? OnDiedEvent;

    public EnemyType EnemyType { get; init; }
    public EnemyTier Tier => EnemyTier.Regular;
    public Node? LastAttacker { get; set; }
    public bool HasPlayerAssistDamage => LastAttacker != null;
    public int GetKillXpReward() => 0;

    public EnemyStats Stats { get; } = new();
    public bool IsDead => false;
    public float CurrentHealth => 0;
    public float MaxHealth => 0;

    public void SetEnemyData(EnemyData data, bool isElite) { }
    public virtual void Init() { }
    public virtual void ResumeAfterPlayerRevive() { }
    public virtual void TakeDamage(float damage, Vector3 projectilePosition, Vector3 projectileDirection, bool dropLoot, Node? attacker, bool isCritical, bool isFinisher) { }
    public void OnDeath() => OnDiedEvent?.Invoke(this);
}
