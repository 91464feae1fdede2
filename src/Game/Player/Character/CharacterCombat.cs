namespace Magpie.Player;

/// Not built yet: what the bird fights with.
public sealed class CharacterCombat : Component
{
    public PlayerWeaponInventory Weapons { get; private set; } = null!;
    public PlayerGadgetController Gadgets { get; private set; } = null!;

    protected override void OnCreate()
    {
        Weapons = Node.Need<PlayerWeaponInventory>();
        Gadgets = Node.Need<PlayerGadgetController>();
    }
}
