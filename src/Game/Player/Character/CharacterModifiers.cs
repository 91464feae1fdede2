using Magpie.Items;

namespace Magpie.Player;

/// A number that perks change: first what is added, then the share.
public sealed class ModifiableStat
{
    float _additiveBonus, _multiplierBonus = 1;

    /// Whoever adds something takes exactly the same away again.
    public void AddModifier(float additive, float multiplier)
    {
        _additiveBonus += additive;
        _multiplierBonus += multiplier;
    }

    public float GetValue(float baseValue) => (baseValue + _additiveBonus) * MathF.Max(0, _multiplierBonus);
}

/// Not built yet: all that perks change about the bird.
public sealed class CharacterModifiers
{
    public ModifiableStat MoveSpeed { get; } = new();
    public ModifiableStat ChestOpenSpeed { get; } = new();
    public ModifiableStat Damage { get; } = new();
    public ModifiableStat FireRate { get; } = new();
    public ModifiableStat CoolingSpeed { get; } = new();
    public ModifiableStat GadgetCooldown { get; } = new();
    public ModifiableStat GadgetPower { get; } = new();

    public bool ActivateWeaponRelay(WeaponData? weaponData) => false;

    public bool TryGetActiveWeaponRelayTarget(out WeaponData? weaponData)
    {
        weaponData = null;
        return false;
    }
}
