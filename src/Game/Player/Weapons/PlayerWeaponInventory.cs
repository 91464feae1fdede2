using Magpie.Items;

namespace Magpie.Player;

/// Not built yet: the weapons that the bird carries in a run. So far it only keeps them.
public sealed class PlayerWeaponInventory : Component
{
    public const int MAX_WEAPON_SLOTS = 4;

    readonly List<AcquiredWeapon> _weapons = [];

    public bool IsFull => _weapons.Count >= MAX_WEAPON_SLOTS;
    public bool CanShoot => _weapons.Count > 0;

    public IReadOnlyList<AcquiredWeapon> GetAll() => _weapons;
    public bool HasWeapon(WeaponData weapon) => _weapons.Exists(w => w.Data == weapon);
    public void RemoveWeapon(WeaponData weapon) => _weapons.RemoveAll(w => w.Data == weapon);

    public bool TryAddWeapon(WeaponData data, int level, bool isStartingItem, bool autoEquip)
    {
        if (IsFull || HasWeapon(data)) return false;
        _weapons.Add(new(data, level, isStartingItem));
        return true;
    }
}

/// Not built yet: a weapon in the wings.
public sealed class AcquiredWeapon(WeaponData data, int level, bool isStartingItem)
{
    public WeaponData Data => data;
    public int Level => level;
    public bool IsStartingItem => isStartingItem;
}
