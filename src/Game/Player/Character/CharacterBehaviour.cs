using Magpie.Core;

namespace Magpie.Player;

/// Not built yet: the player's bird. So far it only stands there and carries its parts.
public sealed class CharacterBehaviour : Component
{
    static CharacterBehaviour? _characterBehaviour;

    public static event SimpleCallback? OnDied;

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
    public void OnDeath() => OnDied?.Invoke();
}
