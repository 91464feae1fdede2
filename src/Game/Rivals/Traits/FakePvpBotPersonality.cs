namespace Magpie.Rivals;

/// What makes one rival different from the next. Drawn once, when it is made.
public sealed class FakePvpBotPersonality
{
    /// Nobody thinks in every frame.
    public float DecisionInterval { get; private init; }
    /// The share of its gun's range that it keeps away in a fight.
    public float CombatRangeMultiplier { get; private init; }
    /// The side from which it attacks, so that several do not stand in each other's way.
    public float CombatOffsetAngleDegrees { get; private init; }
    public float PatrolRadiusMultiplier { get; private init; }
    /// From 0 to 1: how readily it goes for loot.
    public float LootFocus { get; private init; }
    /// Before it sets off for an open pad.
    public float ExtractionDelay { get; private init; }
    public bool IsAggressiveToPlayer { get; private init; }
    public bool IsAggressiveToBots { get; private init; }
    public bool ShouldAttemptExtraction { get; private init; }

    public static FakePvpBotPersonality CreateRandom(FakePvpBotConfig? config, float aggressionToPlayerChance)
    {
        config ??= FakePvpBotConfig.CreateRuntimeDefault();
        return new()
        {
            IsAggressiveToPlayer = config.FriendlyFire && Rng.Float() <= Calc.Clamp01(aggressionToPlayerChance),
            IsAggressiveToBots = config.FriendlyFire && Rng.Float() <= config.BotVsBotAggressionChance,
            ShouldAttemptExtraction = Rng.Float() <= config.ExtractionAttemptChance,
            DecisionInterval = Rng.Float(config.DecisionIntervalMin, config.DecisionIntervalMax),
            CombatRangeMultiplier = Rng.Float(config.CombatRangeMultiplierMin, config.CombatRangeMultiplierMax),
            CombatOffsetAngleDegrees = Rng.Float(0, 360),
            PatrolRadiusMultiplier = Rng.Float(config.PatrolRadiusMultiplierMin, config.PatrolRadiusMultiplierMax),
            LootFocus = Rng.Float(config.LootFocusMin, config.LootFocusMax),
            ExtractionDelay = Rng.Float(config.ExtractionDelayMin, config.ExtractionDelayMax),
        };
    }
}
