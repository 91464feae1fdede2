using Magpie.Core;

namespace Magpie.Items;

/// Where loot comes from. Only chests profit from zones that promise them more.
public enum LootSource { Enemy = 0, Chest = 1, Boss = 2, Searchable = 3 }

/// What a kind of enemy, chest or bin gives: how often, how much, of which kinds and how rare.
[Is("drop table")]
public sealed class DropTableData : Asset
{
    static readonly SDictionary<Rarity, float> EmptyWeights = [];

    readonly LootSource source;
    readonly float nothingChance = 60;
    readonly int dropQuantityMin = 1, dropQuantityMax = 1;
    readonly SDictionary<ItemType, int> deckContents = [];
    readonly RarityOdds? probabilitySets;
    readonly SDictionary<Rarity, float> rarityWeights = [];

    public LootSource Source => source;
    /// In percent.
    public float NothingChance => nothingChance;
    public int DropQuantityMin => dropQuantityMin;
    public int DropQuantityMax => dropQuantityMax;
    /// How the kinds share the drops. Draws walk them in this order.
    public SDictionary<ItemType, int> DeckContents => deckContents;

    public int RollDropQuantity()
    {
        int least = Math.Max(0, dropQuantityMin);
        return Rng.Int(least, Math.Max(least, dropQuantityMax) + 1);
    }

    public SDictionary<Rarity, float> GetWeights(Rarity profile)
    {
        foreach (var set in probabilitySets?.Sets ?? [])
            if (set != null && set.Profile == profile && set.HasWeights) return set.Weights;
        return rarityWeights.Count > 0 ? rarityWeights : EmptyWeights;
    }
}

/// How rare the things are that a player finds, from profile to profile. Most tables share one.
[Is("rarity odds")]
public sealed class RarityOdds : Asset
{
    readonly RarityProbabilitySet?[] sets = [];

    public IReadOnlyList<RarityProbabilitySet?> Sets => sets;
}

/// How often each rarity comes out, for players at one stage of their progress.
public sealed class RarityProbabilitySet
{
    readonly Rarity profile;
    readonly SDictionary<Rarity, float> weights = [];

    public Rarity Profile => profile;
    public SDictionary<Rarity, float> Weights => weights;
    public bool HasWeights => weights.Count > 0;
}

/// How many things of a rarity have to be unlocked until the loot becomes better.
[Is("drop progression")]
public sealed class DropProgressionConfigSO : Asset
{
    /// What differs from the usual ones.
    readonly ActivationThreshold?[] thresholds = [];

    public int GetThreshold(Rarity rarity)
    {
        foreach (var record in thresholds)
            if (record != null && record.rarity == rarity) return record.threshold;
        return DefaultThreshold(rarity);
    }

    public static int DefaultThreshold(Rarity rarity) => rarity switch
    {
        Rarity.Uncomon or Rarity.Legendary => 2,
        Rarity.Rare or Rarity.Epic => 3,
        _ => 1,
    };

    public sealed class ActivationThreshold
    {
        public Rarity rarity { get; init; }
        public int threshold { get; init; } = 1;
    }
}
