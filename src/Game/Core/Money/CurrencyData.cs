using Magpie.Items;

namespace Magpie.Core;

/// The numbers stand in save files, the names are those of the clouds of flying coins.
public enum CurrencyType { Coins = 0, Gem = 1 }

/// Hears of a balance that changed, and by how much.
public delegate void CurrencyCallback(CurrencyData currency, int difference);

/// A kind of money. It is an item like all others: the balance is the amount that the player owns.
[Is("currency")]
public sealed class CurrencyData() : ItemData("drop/coin")
{
    /// How it looks and sounds when it flies into a counter.
    public sealed class FloatingCloudCase
    {
        public bool addToCloud;
        /// Without one, the item's icon flies.
        public Template? specialPrefab;
        public SoundClip? appearAudioClip, collectAudioClip;
    }

    readonly CurrencyType currencyType;
    readonly FloatingCloudCase floatingCloud = new();

    public override ItemType ItemType => ItemType.Currency;
    public CurrencyType CurrencyType => currencyType;
    public FloatingCloudCase FloatingCloud => floatingCloud;

    public event CurrencyCallback? OnCurrencyChanged;

    public override void Init() => OnCurrencyChanged = null;
    public void InvokeChangeEvent(int difference) => OnCurrencyChanged?.Invoke(this, difference);
}
