namespace Magpie.Core;

/// What is saved of one item beside its amount. A file can name only the marked classes; the names of classes and fields stand in players' files.
public abstract class ItemMetadata;

/// The saved state of what is unlocked and upgraded.
public abstract class EquipmentMetadata : ItemMetadata
{
    public bool isUnlocked;
    public int runsPlayedBeforeUnlocking;
    public int upgradeLevel;
}

[Is("WeaponMetadata")]
public sealed class WeaponMetadata : EquipmentMetadata;

[Is("GadgetMetadata")]
public sealed class GadgetMetadata : EquipmentMetadata;

[Is("CharacterMetadata")]
public sealed class CharacterMetadata : ItemMetadata
{
    public int upgradeLevel;
    public bool hasBeenSelected;
}
