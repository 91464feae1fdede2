using Magpie.Core;

namespace Magpie.Items;

/// The kinds of things that can be owned. The numbers stand in save files and assets.
public enum ItemType
{
    None = -1, Currency = 0, Weapon = 1, ItemShard = 2, UpgradeComponent = 3, Medikit = 4,
    Gadget = 5, Character = 6, CharacterShard = 7, ValueItem = 8, Perk = 9,
}

/// How rare a thing is. The spelling of the second stands in save files and assets.
public enum Rarity { Common = 0, Uncomon = 1, Rare = 2, Epic = 3, Legendary = 4 }

/// Anything the player can own, find, equip or spend. Two references name the same item only when they are the same asset.
public abstract class ItemData(string usualDrop) : SavableScriptableObject
{
    readonly Sprite? icon, rewardIcon;
    readonly string displayName = "", description = "";
    readonly Rarity rarity;
    readonly Template? dropPrefab = usualDrop;
    readonly int extractionValue;

    public virtual string ID => guid;
    public virtual string DisplayName => displayName;
    public abstract ItemType ItemType { get; }
    /// Whether it becomes coins at take-off instead of being kept.
    public virtual bool ConvertedToCoins => false;

    /// Once, when the database takes the item in.
    public virtual void Init() { }
    /// The player threw it out of the run's bag.
    public virtual void OnItemRemoved() { }

    public Sprite? Icon => icon;
    public Sprite? RewardIcon => rewardIcon ?? icon;
    public string Description => description;
    public Rarity RarityTier => rarity;
    public RarityData? Rarity => Item.DB!.GetRarityData(rarity);
    public Template? DropPrefab => dropPrefab;
    public int ExtractionValue => extractionValue;
}

/// A piece of a weapon or gadget that is still locked.
[Is("shard")]
public sealed class ItemShardItemData() : ItemData("drop/shard")
{
    readonly ItemData? targetItem;

    public ItemData? TargetItem => targetItem;
    public override ItemType ItemType => ItemType.ItemShard;
    /// Pieces of what is already unlocked are only worth money.
    public override bool ConvertedToCoins => targetItem is IUnlockable { IsUnlocked: true };
}

/// A part that upgrades cost beside money.
[Is("component")]
public sealed class UpgradeComponentItemData() : ItemData("drop/component")
{
    public override ItemType ItemType => ItemType.UpgradeComponent;
}

/// Something shiny, good for nothing but its price.
[Is("shiny")]
public sealed class ValueItemData() : ItemData("drop/shiny")
{
    public override ItemType ItemType => ItemType.ValueItem;
    public override bool ConvertedToCoins => true;
}

/// Heals whoever picks it up.
[Is("medikit")]
public sealed class MedikitItemData() : ItemData("drop/first aid")
{
    readonly int healAmount = 50;

    public int HealAmount => healAmount;
    public override ItemType ItemType => ItemType.Medikit;
}
