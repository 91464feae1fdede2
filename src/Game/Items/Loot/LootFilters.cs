using Magpie.Player;

namespace Magpie.Items;

/// Takes out of a draw what this run must not give.
public interface ILootFilter
{
    void ApplyFilter(List<ItemData> candidates);
}

/// Nobody finds the weapon that is already in the wings.
public sealed class EquippedWeaponFilter : ILootFilter
{
    public void ApplyFilter(List<ItemData> candidates)
    {
        if (CharacterBehaviour.GetBehaviour().OrNull()?.Combat.Weapons is { } weapons)
            candidates.RemoveAll(item => item is WeaponData weapon && weapons.HasWeapon(weapon));
    }
}

/// In the first runs no weapon may get too many shards at once.
public sealed class EarlyRunShardCapFilter : ILootFilter
{
    public void ApplyFilter(List<ItemData> candidates)
    {
        if (RunLootDirector.IsEarlyRunShardCapActive)
            candidates.RemoveAll(item => RunLootDirector.IsCappedUnlockShard(item) && !RunLootDirector.CanGrantEarlyRunShard(item));
    }
}

/// Nothing else may be unlocked before the revolver.
public sealed class RevolverOnboardingShardFilter : ILootFilter
{
    public void ApplyFilter(List<ItemData> candidates)
    {
        if (RevolverOnboardingDirector.IsActive)
            candidates.RemoveAll(item => RevolverOnboardingDirector.IsUnlockShard(item) && !RevolverOnboardingDirector.CanGrant(item));
    }
}
