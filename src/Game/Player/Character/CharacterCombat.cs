using Magpie.Items;

namespace Magpie.Player;

/// Not built yet: what the bird fights with.
public sealed class CharacterCombat : Component
{
    public PlayerWeaponInventory Weapons { get; private set; } = null!;
    public PlayerGadgetController Gadgets { get; private set; } = null!;

    public BaseGunBehavior? Weapon => null;
    public bool IsHiddenInSmoke => false;

    protected override void OnCreate()
    {
        Weapons = Node.Need<PlayerWeaponInventory>();
        Gadgets = Node.Need<PlayerGadgetController>();
    }

    public void SetGun(WeaponData? data, WeaponUpgrade? upgrade, bool playBounceAnimation, bool playAnimation, bool playParticle) { }
    /// Once for each shot, however many bullets left the gun.
    public void OnGunShooted() => Weapons.RecordShot();
    public void ModifySmokeOverlap(int amount) { }
    public void SetupGraphicsConnection() { }
    public void DisconnectGraphics() { }
    public void GunUpdate() { }
    public void UpdateHandRig() { }
    public void Reload() { }
    public void RestoreShootingState() { }
    public void OnLevelLoaded() { }
    public void Jump() { }
    public void SpawnWeapon() { }
}
