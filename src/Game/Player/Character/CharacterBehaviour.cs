namespace Magpie.Player;

/// Not built yet: the player's bird. Until then there is none.
public sealed class CharacterBehaviour : Component
{
    public CharacterCombat Combat { get; } = new();

    public static CharacterBehaviour? GetBehaviour() => null;
}

/// Not built yet: what the bird fights with.
public sealed class CharacterCombat : Component
{
    public PlayerWeaponInventory Weapons { get; } = new();
    public PlayerGadgetController Gadgets { get; } = new();
}
