using Magpie.Core;

namespace Magpie.Items;

/// What weapons and gadgets share: both are unlocked once and then grow by levels. What the player has made of them stands in the collection record.
public abstract class EquipmentData<TSave, TLevel> : ItemData, IUnlockable, IUpgradable where TSave : EquipmentMetadata, new() where TLevel : UpgradePrice
{
    readonly UnlockSource unlockSource;
    readonly ItemShardItemData? requiredShard;
    readonly int shardsToUnlock = 10;
    readonly int targetRunsToUnlock = 10;
    readonly string customUnlockDescription = "";
    readonly Sprite? unlockSourceIcon;
    readonly CurrencyData? upgradeCurrency;
    readonly UpgradeComponentItemData? upgradeComponent;
    readonly TLevel[] upgrades = [];

    public TSave Save { get; private set; } = new();

    public override bool ConvertedToCoins => Save.isUnlocked;
    public override void Init() => Save = SaveLoadManager.Instance!.collection.GetMetadata<TSave>(this);

    #region Unlocking

    public bool IsUnlocked => Save.isUnlocked;
    public UnlockSource UnlockSource => unlockSource;
    public ItemShardItemData? UnlockCurrency => requiredShard;
    public int UnlockPrice => shardsToUnlock;
    public int TargetRunsToUnlock => targetRunsToUnlock;
    public int RunsPlayedBeforeUnlocking => Save.runsPlayedBeforeUnlocking;
    /// Reaches the disk with the collection's next write.
    public void IncrementRunsPlayedBeforeUnlocking() => Save.runsPlayedBeforeUnlocking++;
    public string CustomUnlockDescription => customUnlockDescription;
    public Sprite? UnlockSourceIcon => unlockSourceIcon;

    public void Unlock()
    {
        Save.isUnlocked = true;
        GlobalInventoryController.AddItem(this, 1);
    }

    #endregion

    #region Upgrades

    /// From the base level up.
    public IReadOnlyList<TLevel> Upgrades => upgrades;
    public int UpgradeLevel => Save.upgradeLevel;
    public CurrencyData? UpgradeCurrency => upgradeCurrency;
    public UpgradeComponentItemData? UpgradeComponent => upgradeComponent;
    public int UpgradeCurrencyPrice => GetNextUpgrade()?.CurrencyPrice ?? 0;
    public int UpgradeComponentAmount => GetNextUpgrade()?.ComponentPrice ?? 0;

    public bool IsMaxUpgrade() => Save.upgradeLevel + 1 >= upgrades.Length;
    public TLevel? GetNextUpgrade() => IsMaxUpgrade() ? null : upgrades[Save.upgradeLevel + 1];

    /// The saved level may lie above a ladder that has become shorter since.
    private protected TLevel? LevelAt(int index) => upgrades.Length == 0 ? null : upgrades[Math.Clamp(index, 0, upgrades.Length - 1)];

    public void Upgrade()
    {
        if (IsMaxUpgrade()) return;
        Save.upgradeLevel++;
        SaveLoadManager.Instance!.collection.SetDirty();
        AudioController.AudioClips?.upgrade.Play();
    }

    #endregion
}

/// What it costs to reach a level.
public abstract class UpgradePrice
{
    readonly int currencyPrice, componentsPrice;

    public int CurrencyPrice => currencyPrice;
    public int ComponentPrice => componentsPrice;
}
