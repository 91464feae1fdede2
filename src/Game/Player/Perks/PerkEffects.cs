namespace Magpie.Player;

/// What a perk changes about the bird.
public abstract class PerkEffect;

/// The values of the bird that perks can change. The numbers stand in save files.
public enum StatType
{
    MoveSpeed = 0, Damage = 1, MaxHealth = 2, ExtractionSpeed = 3, VisionRadius = 4, FireRate = 5, CriticalChance = 6,
    CoolingSpeed = 7, ChestOpenSpeed = 8, GadgetCooldown = 9, GadgetPower = 10,
}

// All shares are in percent.

[Is("stat")]
public sealed class StatBoostEffect : PerkEffect
{
    public StatType statToBoost { get; init; }
    public float flatIncrement { get; init; }
    public float multiplierIncrement { get; init; }
}

[Is("robot hunter")]
public sealed class RobotHunterPerkEffect : PerkEffect
{
    public float damageBonusPercent { get; init; } = 15;
}

[Is("raider hunter")]
public sealed class RaiderHunterPerkEffect : PerkEffect
{
    public float damageBonusPercent { get; init; } = 12;
}

[Is("finisher")]
public sealed class FinisherPerkEffect : PerkEffect
{
    public float damageBonusPercent { get; init; } = 25;
    public float healthThresholdPercent { get; init; } = 30;
}

[Is("final burst")]
public sealed class FinalBurstPerkEffect : PerkEffect
{
    public float damageBonusPercent { get; init; } = 15;
    public float ammoThresholdPercent { get; init; } = 20;
}

[Is("weapon relay")]
public sealed class WeaponRelayPerkEffect : PerkEffect
{
    public float damageBonusPercent { get; init; } = 25;
    public float durationSeconds { get; init; } = 4;
}

[Is("resistance")]
public sealed class DamageResistancePerkEffect : PerkEffect
{
    public float damageReductionPercent { get; init; } = 6;
}

[Is("combat medic")]
public sealed class CombatMedicPerkEffect : PerkEffect
{
    public float healPercentOfMaxHealth { get; init; } = 2.5f;
}

[Is("adrenaline")]
public sealed class AdrenalineRushPerkEffect : PerkEffect
{
    public float speedBonusPercent { get; init; } = 15;
    public float durationSecondsStack1 { get; init; } = 3;
    public float durationSecondsStack2 { get; init; } = 5;
}

[Is("emergency shield")]
public sealed class EmergencyShieldPerkEffect : PerkEffect
{
    public float healthThresholdPercent { get; init; } = 30;
    public float durationSeconds { get; init; } = 2;
    public bool oncePerRun { get; init; } = true;
    public Template? shieldVfxPrefab { get; init; }
    public Vector3 shieldVfxLocalOffset { get; init; } = Vector3.UnitY;
}

[Is("chain reaction")]
public sealed class ChainReactionPerkEffect : PerkEffect
{
    /// The same for every victim.
    public float explosionDamage { get; init; } = 50;
    public float explosionRadius { get; init; } = 3.5f;
    /// At the radius of 3.5 m.
    public float explosionVfxScale { get; init; } = 3;
}
