using Magpie.Core;

namespace Magpie.Player;

/// Not built yet: the player's bird. So far it only stands there and carries its parts.
public sealed class CharacterBehaviour : Component
{
    static CharacterBehaviour? _characterBehaviour;

    public static event SimpleCallback? OnDied;

    /// Once for each shot of the player's gun.
    public static event SimpleCallback? OnShoot;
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

    public void SetStats(CharacterStats stats) { }
    internal static void RaiseShoot() => OnShoot?.Invoke();
    public void OnDeath() => OnDied?.Invoke();
}
