using Magpie.Core;
using Magpie.Enemies;
using Magpie.Items;

namespace Magpie.Player;

/// Every gun at work, with raiders beside and behind walls: `look range/Pistol --run`.
sealed class ShootingRange : Component
{
    public required CharacterBehaviour Bird { get; init; }
    public required ParticlesController Particles { get; init; }
    public required string Gun { get; init; }

    BaseGunBehavior gun = null!;

    protected override void OnStart()
    {
        Particles.Init();
        var weapon = Assets.Load<WeaponData>("ScriptableData/Items/Weapons/Weapon " + Gun)!;
        Bird.Targeting.Init(Bird);
        Bird.Targeting.EnableTargeting();
        Bird.Combat.Weapons.TryAddWeapon(weapon, 0, isStartingItem: true, autoEquip: true);
        gun = weapon.WeaponPrefab!.Spawn().Get<BaseGunBehavior>()!;
        var hand = Bird.Node.FindDeep("Weapon_R")!;
        hand.Add(gun.Node);
        gun.Init(Bird, weapon);
        Bird.Targeting.SetRadius(weapon.GetCurrentUpgrade().RangeRadius);
    }

    protected override void OnFrame() => Bird.Targeting.UpdateTargeting();

    protected override void OnStep()
    {
        gun.SetAimState(Bird.Targeting.HasShootTarget);
        gun.GunUpdate();
    }

    /// Lets itself be shot at.
    sealed class StandingRaider : BaseEnemyBehavior
    {
        protected override void OnStart()
        {
            SetEnemyData(new() { stats = new() { hp = 10000 } }, isElite: false);
            Init();
        }

        public override void Attack() { }
        public override void OnAnimatorCallback(EnemyCallbackType callback) { }
    }

    #region Templates

    [Template("range/Pistol")] static Node Pistol() => Build("Pistol", 6);
    [Template("range/Revolver")] static Node Revolver() => Build("Revolver", 6);
    [Template("range/Uzi")] static Node Uzi() => Build("Uzi", 5);
    [Template("range/DoubleBarrel")] static Node DoubleBarrel() => Build("DoubleBarrel", 4.5f);
    [Template("range/M4")] static Node M4() => Build("M4", 6);
    [Template("range/SCAR")] static Node Scar() => Build("SCAR", 6);
    [Template("range/Shotgun")] static Node Shotgun() => Build("Shotgun", 5);
    [Template("range/Crossbow")] static Node Crossbow() => Build("Crossbow", 6);
    [Template("range/AK47")] static Node Ak47() => Build("AK47", 6);
    [Template("range/Flamethrower")] static Node Flamethrower() => Build("Flamethrower", 4);
    [Template("range/Sniper")] static Node Sniper() => Build("Sniper", 6);
    [Template("range/Minigun")] static Node Minigun() => Build("Minigun", 6);
    [Template("range/GrenadeLauncher")] static Node GrenadeLauncher() => Build("GrenadeLauncher", 6);
    [Template("range/Lava")] static Node Lava() => Build("Lava", 6);
    [Template("range/RPG")] static Node Rpg() => Build("RPG", 6);
    [Template("range/Tesla")] static Node Tesla() => Build("Tesla", 6);

    static Node Build(string name, float distance)
    {
        var range = new Node("Range");
        var bird = range.Child("Bird", new(0, 0, -2));
        bird.Layer = Layers.Player;
        bird.Tag = "Player";
        bird.Add(new CapsuleCollider { Center = new(0, .9f, 0), Radius = .35f, Height = 1.8f });
        bird.Add(new Body { Kinematic = true });
        var model = bird.Child("Model");
        model.Add(new MeshView { Mesh = "hero/Pica" });
        model.Add(new Animator { Controller = "hero" });
        var detector = bird.Child("Detector").Add(new EnemyDetector());
        detector.Node.Layer = Layers.Volume;
        detector.Node.Add(new SphereCollider { IsTrigger = true });
        bird.Add(new CharacterTargeting { EnemyDetector = detector, aimRingBehavior = AimTemplates.Ring(bird), targetRingTemplate = "aim/target ring" });
        var character = bird.Add(new CharacterBehaviour());

        // One stands free, one behind a wall, one beside its end.
        Raider(new(0, 0, distance - 2));
        Raider(new(2.2f, 0, distance - .6f));
        Raider(new(-2.4f, 0, distance - .8f));
        Wall(new(2.4f, 1.2f, distance - 1.9f), new(2, 2.4f, .2f));
        Wall(new(-3.9f, 1.2f, distance - 1.9f), new(2, 2.4f, .2f));

        var particles = range.Child("Effects").Add(new ParticlesController { particles = RunEffects.All() });
        range.Add(new ShootingRange { Bird = character, Particles = particles, Gun = name });
        return range;

        void Raider(Vector3 at)
        {
            var raider = range.Child("Raider", at);
            raider.Layer = Layers.Enemy;
            raider.LocalAngles = new(0, 180, 0);
            raider.Add(new CapsuleCollider { Center = new(0, .9f, 0), Radius = .4f, Height = 1.8f, IsTrigger = true });
            raider.Add(new Body { Kinematic = true });
            var body = raider.Child("Model");
            body.Add(new MeshView { Mesh = "raider/Crow" });
            body.Add(new Animator { Controller = "enemy/pistol" });
            raider.Add(new StandingRaider());
        }

        void Wall(Vector3 at, Vector3 size)
        {
            var wall = range.Child("Wall", at);
            wall.Layer = Layers.Obstacle;
            wall.Add(new BoxCollider { Size = size });
            var view = wall.Child("View");
            view.LocalScale = size;
            view.Add(new MeshView { Mesh = "cube", Tint = Color.Hex("F2E8D5") });
        }
    }

    #endregion
}
