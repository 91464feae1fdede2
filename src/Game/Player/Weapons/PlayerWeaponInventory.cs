using Magpie.Items;

namespace Magpie.Player;

/// Not built yet: the weapons that the bird carries in a run.
public sealed class PlayerWeaponInventory : Component
{
    public IReadOnlyList<AcquiredWeapon?> Weapons => [];
    public void RemoveWeapon(WeaponData weapon) { }
}

/// Not built yet: a weapon in the wings.
public sealed class AcquiredWeapon
{
    public WeaponData? Data => null;
    public bool IsStartingItem => true;
}
