using Magpie.Core;
using Magpie.Enemies;

namespace Magpie.Player;

/// Not built yet: the player's bird. So far it only stands there and carries its parts.
public sealed class CharacterBehaviour : Component
{
    static CharacterBehaviour? _characterBehaviour;

    public static event SimpleCallback? OnDied, OnRevived;
    /// Once for each shot of the player's gun.
    public static event SimpleCallback? OnShoot;
    /// Once for each hit that costs health.
    public static event SimpleCallback? OnTakeDamage;

    public static Node? Transform => _characterBehaviour.OrNull()?.Node;
    public static bool IsDead => false;

    public bool IsActive => true;
    public CharacterMovement Movement { get; private set; } = null!;
    public CharacterTargeting Targeting { get; private set; } = null!;
    public CharacterCombat Combat { get; private set; } = null!;
    public CharacterHealth Health { get; private set; } = null!;
    public CharacterSwapController SwapController { get; private set; } = null!;
    public CharacterGraphicsController Visuals { get; private set; } = null!;
    public PerkManager PerkManager { get; private set; } = null!;
    public CharacterModifiers Modifiers { get; } = new();
    public CharacterStats Stats { get; private set; } = new(100, 0);

    public static CharacterBehaviour? GetBehaviour() => _characterBehaviour;

    protected override void OnCreate()
    {
        _characterBehaviour = this;
        Movement = Node.Need<CharacterMovement>();
        Targeting = Node.Need<CharacterTargeting>();
        Combat = Node.Need<CharacterCombat>();
        Health = Node.Need<CharacterHealth>();
        SwapController = Node.Need<CharacterSwapController>();
        Visuals = Node.Need<CharacterGraphicsController>();
        PerkManager = Node.Need<PerkManager>();
        Node.Need<CharacterInteraction>();
    }

    protected override void OnDestroy()
    {
        if (_characterBehaviour == this) _characterBehaviour = null;
    }

    internal static void ResetProgram()
    {
        _characterBehaviour = null;
        OnDied = OnRevived = OnShoot = OnTakeDamage = null;
    }

    public static BaseEnemyBehavior? GetClosestEnemy() => _characterBehaviour.OrNull()?.Targeting.EnemyDetector.OrNull()?.ClosestEnemy;

    /// Before Init.
    public void SetStats(CharacterStats stats) => Stats = stats;
    /// For a run.
    public void Init() { }
    /// For a life on the loaded map.
    public void Reload(bool resetHealth)
    {
        if (IsDead) OnRevived?.Invoke();
    }

    /// From now on it walks, aims and fires.
    public void Activate(bool check) { }
    public void Disable() { }
    public void Unload() { }
    public void OnLevelLoaded() { }
    public void PrepareForInsertionCinematic() { }
    public void FinishInsertionCinematic() { }
    public void PrepareForExtractionCinematic() { }
    public void SetFootRingVisible(bool visible) { }
    internal static void RaiseShoot() => OnShoot?.Invoke();
    internal static void RaiseTakeDamage() => OnTakeDamage?.Invoke();
    public void OnDeath() => OnDied?.Invoke();
}
