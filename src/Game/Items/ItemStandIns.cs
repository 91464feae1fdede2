using Magpie.Core;

namespace Magpie.Items;

// Not built yet: the items and their database. Only what the saves ask of them.

public enum ItemType
{
    None = -1, Currency = 0, Weapon = 1, ItemShard = 2, UpgradeComponent = 3, Medikit = 4,
    Gadget = 5, Character = 6, CharacterShard = 7, ValueItem = 8, Perk = 9,
}

/// Not built yet: anything that can be owned.
public abstract class ItemData : SavableScriptableObject
{
    readonly Sprite? icon;

    public Sprite? Icon => icon;
    public abstract ItemType ItemType { get; }
    public virtual void Init() { }
}

/// Not built yet: a weapon.
[Is("weapon")]
public sealed class WeaponData : ItemData
{
    public override ItemType ItemType => ItemType.Weapon;
}

/// Not built yet: a gadget.
[Is("gadget")]
public sealed class GadgetData : ItemData
{
    public override ItemType ItemType => ItemType.Gadget;
}

/// Not built yet: a number of one item.
public sealed class ItemStack(ItemData? item, int amount)
{
    public ItemData? item = item;
    public int amount = amount;
}

/// Not built yet: lists all items.
public sealed class ItemDatabase : Asset
{
    readonly ItemData[] allItems = [];

    public List<ItemData> GetItemsByType(ItemType type) => [.. allItems.Where(i => i.ItemType == type)];
}
