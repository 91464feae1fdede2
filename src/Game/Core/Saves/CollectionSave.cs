using Magpie.Items;
using Magpie.Run;

namespace Magpie.Core;

/// Everything that the player owns: amounts of all items, what has been made of weapons, gadgets and heroes, and the loadout.
public sealed class CollectionSave : SaveData
{
    LoadoutData _activeLoadout = new();
    readonly SDictionary<SaveScriptable<ItemData>, int> _itemAmounts = [];
    readonly SRDictionary<SaveScriptable<ItemData>, ItemMetadata> _itemMetadatas = [];
    bool _characterSelectionFlagsMigrated;

    /// The live one: mark the record after changing it.
    public LoadoutData ActiveLoadout => _activeLoadout;
    /// Whoever sets it marks the record.
    public bool CharacterSelectionFlagsMigrated { get => _characterSelectionFlagsMigrated; set => _characterSelectionFlagsMigrated = value; }

    /// What every player begins with.
    public override void Init()
    {
        base.Init();
        if (GameSettings.GetSettings() is not { } settings) return;
        _activeLoadout = settings.StartingLoadout.Clone();
        if (_activeLoadout.SelectedCharacter is { } character) AddAmount(character, 1);
        foreach (var weapon in _activeLoadout.Weapons.OfType<WeaponData>()) AddUnlocked(weapon, 1);
        foreach (var gadget in _activeLoadout.Gadgets.OfType<GadgetData>()) AddUnlocked(gadget, 1);
        foreach (var (item, amount) in settings.StartingCollection) AddUnlocked(item, amount);
    }

    /// The items themselves find their saved state only later, so it is set here.
    void AddUnlocked(ItemData item, int amount)
    {
        AddAmount(item, amount);
        if (item is WeaponData) GetMetadata<WeaponMetadata>(item).isUnlocked = true;
        else if (item is GadgetData) GetMetadata<GadgetMetadata>(item).isUnlocked = true;
    }

    #region Amounts

    public int GetAmount(ItemData itemData) => _itemAmounts.GetValueOrDefault(itemData);
    public bool HasAmount(ItemData itemData, int amount) => GetAmount(itemData) >= amount;

    /// Unchecked: ask HasAmount before taking something away.
    public void AddAmount(ItemData item, int amount)
    {
        _itemAmounts[item] = GetAmount(item) + amount;
        SetDirty();
    }

    /// With those that are used up. An item that no longer exists is none.
    public IReadOnlyList<ItemStack> AllItems => [.. _itemAmounts.Select(i => new ItemStack(i.Key!, i.Value))];

    #endregion

    /// The live object: mark the record after changing it. An item is always asked for with the same class.
    public T GetMetadata<T>(ItemData item) where T : ItemMetadata, new()
    {
        if (_itemMetadatas.TryGetValue(item, out var known)) return (T)known;
        var metadata = new T();
        _itemMetadatas[item] = metadata;
        SetDirty();
        return metadata;
    }
}
