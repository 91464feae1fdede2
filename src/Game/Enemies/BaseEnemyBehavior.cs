using Magpie.Core;
using Magpie.Hud;
using Magpie.Player;
using Magpie.Run;

namespace Magpie.Enemies;

/// Not built yet: everybody who guards the loot. So far they stand about and can be beaten.
public abstract class BaseEnemyBehavior : Component, IHealth, INavMeshAgent
{
    public delegate void OnEnemyDiedDelegate(BaseEnemyBehavior enemy);

    /// Once for each death.
    public static event OnEnemyDiedDelegate? OnDiedEvent;

    internal static void ResetProgram() => OnDiedEvent = null;

    static readonly EnemyStats none = new();

    // Set by the template.
    public EnemyType type { get; init; }
    public EnemyTier tier { get; set; }
    public Animator? animatorRef { get; init; }
    public HealthbarBehaviour? healthbarBehaviour { get; init; }

    public EnemyType EnemyType => type;
    public EnemyTier Tier => tier;
    public EnemyData? Data { get; private set; }
    public EnemyStats Stats => Data?.Stats ?? none;
    public float VisionRange { get; set; }

    public virtual float CurrentHealth { get; protected set; }
    public virtual float MaxHealth => Stats.Hp;
    public bool IsDead { get; protected set; } = true;
    /// At least once in this life.
    public bool HasTakenDamage { get; protected set; }
    public Node? LastAttacker { get; protected set; }
    public float PlayerDamageAccumulated { get; protected set; }
    public float PlayerDamageShare01 => MaxHealth <= 0 ? 0 : Calc.Clamp01(PlayerDamageAccumulated / MaxHealth);
    /// Enough to be paid for the kill.
    public bool HasPlayerAssistDamage => PlayerDamageAccumulated >= MathF.Max(1, RunCombatProgressConfig.LoadOrCreateDefault().PlayerAssistDamageThreshold01 * MaxHealth);
    public int GetKillXpReward() => Data?.XpReward ?? 0;

    public Node? Target { get; protected set; }
    public bool IsDynamicallySpawned { get; set; }
    public virtual bool IsTargetableByBots => true;
    public bool IsVisible => false;

    public event SimpleCallback? OnTakenDamage;

    public void SetEnemyData(EnemyData data, bool isElite)
    {
        Data = data;
        VisionRange = data.Stats.VisionRange;
    }

    public virtual void Init()
    {
        CurrentHealth = MaxHealth;
        IsDead = false;
    }

    public virtual void OnNavMeshUpdated() { }
    public virtual void ResumeAfterPlayerRevive() { }

    public virtual void TakeDamage(float damage, Vector3 projectilePosition, Vector3 projectileDirection, bool dropLoot, Node? attacker, bool isCritical, bool isFinisher)
    {
        if (damage <= 0 || IsDead) return;
        LastAttacker = attacker ?? LastAttacker;
        if (IsPlayerAttacker(attacker)) PlayerDamageAccumulated = MathF.Min(MaxHealth, PlayerDamageAccumulated + damage);
        CurrentHealth = Math.Clamp(CurrentHealth - damage, 0, MaxHealth);
        if (CurrentHealth <= 0) OnDeath();
        HasTakenDamage = true;
        OnTakenDamage?.Invoke();
    }

    /// The bird itself, something on it, or what carries it.
    static bool IsPlayerAttacker(Node? attacker) =>
        attacker.Exists() && CharacterBehaviour.Transform is { } player && (attacker == player || attacker.IsBelow(player) || player.IsBelow(attacker));

    protected virtual void OnDeath()
    {
        IsDead = true;
        OnDiedEvent?.Invoke(this);
        Node.Active = false;
    }

    public virtual void Respawn(Vector3 position) { }

    public abstract void Attack();
    public abstract void OnAnimatorCallback(EnemyCallbackType callback);
}
