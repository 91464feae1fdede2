using Magpie.Core;

namespace Magpie.Player;

/// How the guns are put together. Birds choose their movements by the name of the gun in their wings.
static class GunTemplates
{
    /// The gun itself belongs to whoever holds it; its model below is thrown back by the shots.
    readonly record struct Parts(Node Gun, GunModel Model, GunPoseHandler Pose, GunHolder Holder, Node Muzzle, ParticleEffect? Flash);

    #region One bullet after the other

    [Template("Gun Pistol")] static Node Pistol() => Single("Pistol", Flash("small", "D6FF9A"));
    [Template("Gun Revolver")] static Node Revolver() => Single("Revolver", Flash("wide", "FFF3B0", .8f), rise: 130);
    [Template("Gun Uzi")] static Node Uzi() => Single("Uzi", Flash("small", "FFC9A0", .8f), rise: 40, "Shoot Auto");
    [Template("Gun M4")] static Node M4() => Single("M4", Flash("small", "E9FF8A"), rise: 40, "Shoot Auto");
    [Template("Gun SCAR")] static Node Scar() => Single("SCAR", Flash("small", "FFB08A", 1.25f), rise: 45, "Shoot Auto");
    [Template("Gun AK47")] static Node Ak47() => Single("AK47", Flash("small", "FFE08A", 1.2f), rise: 110, "Shoot Auto");
    /// Silent: nothing but the string.
    [Template("Gun Crossbow")] static Node Crossbow() => Single("Crossbow", null, rise: 25);

    static Node Single(string name, Func<Node>? flash, float rise = 70, string clip = "ShootSingleshotOneWeapon")
    {
        var parts = Begin(name, flash, rise);
        parts.Gun.Add(new PistolGunBehavior
        {
            poseHandler = parts.Pose, gunHolder = parts.Holder, shootPoint = parts.Muzzle, gunModel = parts.Model, shootParticleSystem = parts.Flash, characterShootAnimation = clip,
        });
        return parts.Gun;
    }

    [Template("Gun Sniper")]
    static Node Sniper()
    {
        var parts = Begin("Sniper", Flash("wide", "FFC2F0", 1.1f), rise: 60);
        parts.Gun.Add(new SniperGunBehaviour
        {
            poseHandler = parts.Pose, gunHolder = parts.Holder, shootPoint = parts.Muzzle, gunModel = parts.Model, shootParticleSystem = parts.Flash, characterShootAnimation = "ShootSingleshotOneWeapon",
        });
        return parts.Gun;
    }

    #endregion

    #region Many at once

    [Template("Gun DoubleBarrel")] static Node DoubleBarrel() => Scatter("DoubleBarrel", Flash("wide", "FFD98A", 1.35f), rise: 130);
    [Template("Gun Shotgun")] static Node Shotgun() => Scatter("Shotgun", Flash("wide", "FFF0A0", 1.15f), rise: 100);

    static Node Scatter(string name, Func<Node> flash, float rise)
    {
        var parts = Begin(name, flash, rise);
        parts.Gun.Add(new ShotgunBehavior
        {
            poseHandler = parts.Pose, gunHolder = parts.Holder, shootPoint = parts.Muzzle, gunModel = parts.Model, shootParticleSystem = parts.Flash,
            bulletDisableTime = 1, characterShootAnimation = "ShootSingleshotOneWeapon",
        });
        return parts.Gun;
    }

    [Template("Gun Minigun")]
    static Node Minigun()
    {
        var parts = Begin("Minigun", Flash("small", "BFEBFF", 1.3f), rise: 20);
        parts.Gun.Add(new MiniGunBehavior
        {
            poseHandler = parts.Pose, gunHolder = parts.Holder, shootPoint = parts.Muzzle, gunModel = parts.Model, shootParticleSystem = parts.Flash,
            barrelTransform = parts.Model.Node.FindDeep("Barrels")!, fireRotationSpeed = 14, bulletDisableTime = 2, characterShootAnimation = "Shoot Auto",
        });
        return parts.Gun;
    }

    #endregion

    #region Fire, arcs and lightning

    [Template("Gun Flamethrower")]
    static Node Flamethrower()
    {
        var parts = Begin("Flamethrower", Flash("flame"), rise: 0);
        parts.Gun.Add(new FlamethrowerGunBehavior
        {
            poseHandler = parts.Pose, gunHolder = parts.Holder, shootPoint = parts.Muzzle, gunModel = parts.Model,
            _flameParticleSystem = parts.Flash!, _hitImpactParticleTemplate = "effect/singe", characterShootAnimation = "Shoot Flame",
        });
        return parts.Gun;
    }

    [Template("Gun GrenadeLauncher")] static Node GrenadeLauncher() => Lob("GrenadeLauncher", Flash("wide", "FFFFFF", .9f), 3, new(2.5f, 5));
    [Template("Gun Lava")] static Node Lava() => Lob("Lava", Flash("wide", "FF9A3D", 1.1f), 2.5f, new(2, 5));
    [Template("Gun RPG")] static Node Rpg() => Lob("RPG", Flash("wide", "FFD04A", 1.6f), 3.6f, new(.6f, 1.2f));

    static Node Lob(string name, Func<Node> flash, float explosionRadius, DuoFloat bulletHeight)
    {
        var parts = Begin(name, flash, rise: 80);
        parts.Gun.Add(new LavaGunBehavior
        {
            poseHandler = parts.Pose, gunHolder = parts.Holder, shootPoint = parts.Muzzle, gunModel = parts.Model, shootParticleSystem = parts.Flash,
            explosionRadius = explosionRadius, bulletHeight = bulletHeight, characterShootAnimation = "ShootSingleshotOneWeapon",
        });
        return parts.Gun;
    }

    [Template("Gun Tesla")]
    static Node Tesla()
    {
        var parts = Begin("Tesla", Flash("spark"), rise: 60);
        var lightning = ((Template)"effect/crackle").Build();
        lightning.Active = false;
        parts.Muzzle.Add(lightning);
        parts.Gun.Add(new TeslaGunBehavior
        {
            poseHandler = parts.Pose, gunHolder = parts.Holder, shootPoint = parts.Muzzle, gunModel = parts.Model, shootParticleSystem = parts.Flash,
            lightningLoopParticle = lightning, chargeDuration = 1, targetsHitGoal = new(2, 4), characterShootAnimation = "Shoot Flame",
        });
        return parts.Gun;
    }

    #endregion

    static Parts Begin(string name, Func<Node>? flash, float rise)
    {
        var gun = new Node("Gun " + name);
        var body = gun.Child("Model");
        body.Add(new MeshView { Mesh = "weapon/" + name });
        var muzzle = body.FindDeep("Muzzle")!;
        var effect = flash == null ? null : muzzle.Add(flash()).Get<ParticleEffect>();
        var holder = new GunHolder { defaultHolderData = new() { LeftHandHolder = body.FindDeep("Grip_L"), RightHandHolder = gun } };
        return new(gun, body.Add(new GunModel { Rise = rise }), gun.Add(new GunPoseHandler()), holder, muzzle, effect);
    }

    /// A flash in the colour of what the gun fires.
    static Func<Node> Flash(string kind, string color = "FFFFFF", float size = 1) => () =>
    {
        var flash = ((Template)("effect/muzzle " + kind)).Build();
        flash.LocalScale = new(size);
        var effects = new List<ParticleEffect>();
        flash.GetInChildren(effects, inactive: true);
        foreach (var effect in effects) effect.StartColor = Color.Hex(color);
        return flash;
    };
}
