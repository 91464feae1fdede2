using Magpie.Items;

namespace Magpie.Player;

/// Not built yet: what perks make of the player's damage.
public static class PlayerDamagePipeline
{
    public static float ApplyFinalBurst(float baseDamage, CharacterBehaviour? player) => baseDamage;
    public static float ApplyWeaponRelay(float baseDamage, CharacterBehaviour? player, WeaponData? weaponData) => baseDamage;

    public static float ResolveHitDamage(float baseDamage, CharacterBehaviour? player, IHealth? targetHealth, out bool isCritical, out bool isFinisher, bool isEnemyTarget)
    {
        isCritical = isFinisher = false;
        return baseDamage;
    }
}

/// Not built yet: whether a raider or a rival is aimed at.
public static class FakePvpPlayerShootTargeting
{
    public static bool HasShootTarget(CharacterTargeting? targeting) => targeting.Exists() && targeting.IsCloseEnemyFound;
    public static bool IsShootingFakePvpBot(CharacterTargeting? targeting) => false;
}

/// Not built yet: what the player can see.
public static class GameplayCameraVisibility
{
    public static bool IsTransformOnScreen(Node? target, float verticalOffset) => false;
}
