using Magpie.Core;

namespace Magpie.Items;

/// A number of one item.
public sealed class ItemStack(ItemData item, int amount)
{
    /// Null in a collection that lists an item which the game no longer has.
    public ItemData item = item;
    public int amount = amount;
}

/// All that the player owns for good, and what is packed for the next run.
public static class GlobalInventoryController
{
    static CollectionSave _save = null!;

    /// With the amount after the change. Listeners find it in the record already.
    public static event Action<ItemData, int>? OnItemAmountChanged;
    public static event SimpleCallback? OnWeaponLoadoutChanged;

    public static void Init() => _save = SaveLoadManager.Instance!.collection;

    /// The record's own: changes to it change the save.
    public static LoadoutData GetCurrentLoadout() => _save.ActiveLoadout;
    public static IReadOnlyList<ItemStack> GetCollection() => _save.AllItems;
    public static int GetItemAmount(ItemData item) => _save.GetAmount(item);
    public static bool HasItemAmount(ItemData item, int amount) => _save.HasAmount(item, amount);

    public static void AddItem(ItemData item, int amount)
    {
        if (amount <= 0) return;
        _save.AddAmount(item, amount);
        OnItemAmountChanged?.Invoke(item, _save.GetAmount(item));
    }

    /// All or nothing.
    public static bool RemoveItem(ItemData item, int amount)
    {
        if (!_save.HasAmount(item, amount)) return false;
        _save.AddAmount(item, -amount);
        OnItemAmountChanged?.Invoke(item, _save.GetAmount(item));
        return true;
    }

    /// A run gives back the loadout that it was packed with.
    public static void UpdateActiveLoadout(LoadoutData finalRunLoadout)
    {
        var loadout = _save.ActiveLoadout;
        loadout.SetSelectedCharacter(finalRunLoadout.SelectedCharacter);
        loadout.SetWeapons([.. finalRunLoadout.Weapons.OfType<WeaponData>()]);
        loadout.SetGadgets([.. finalRunLoadout.Gadgets.OfType<GadgetData>()]);
        _save.SetDirty();
    }

    public static void SetWeaponLoadout(WeaponData[] weapons)
    {
        _save.ActiveLoadout.SetWeapons(weapons);
        _save.SetDirty();
        OnWeaponLoadoutChanged?.Invoke();
    }

    public static void SetGadgetLoadout(GadgetData[] gadgets)
    {
        _save.ActiveLoadout.SetGadgets(gadgets);
        _save.SetDirty();
    }
}
