using Magpie.Run;

namespace Magpie.Items;

/// What a run has brought: read by the page at its end, the season pass and the black market.
public sealed class ExtractionResult
{
    public List<ItemStack> BagItems { get; } = [];
    /// From loot that can't be kept, its bonus included.
    public int ConvertedCoins;
    /// What the run counts for the world's progress.
    public int TotalExtractionValue;
    public int SurvivalBonus;
    public int PickedUpCoins;
    /// Set when the run is written up.
    public int XpAmount;
    public List<ExtractedSlotData> ProcessedSlots { get; } = [];

    public int EvBonusCoins => (int)MathF.Round(LevelController.CurrentWorld!.ExtractionValueExtraCoinMultiplier * TotalExtractionValue);
    public int TotalEarnedCoins => PickedUpCoins + ConvertedCoins + EvBonusCoins;
}

/// What became of one stack of the bag.
public sealed record ExtractedSlotData(ItemData Item, int Amount, int YieldedEV, int YieldedCoins, bool AddedToGlobal);
