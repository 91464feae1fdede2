using System.Numerics;
using Magpie.Core;
using Magpie.Items;
using Magpie.Player;

namespace Magpie.GameTests;

/// The bird with a gun in its wings, and raiders to be shot at.
public sealed class GunTests : ItemsTest
{
    static readonly string[] weapons = ["Pistol", "Revolver", "Uzi", "DoubleBarrel", "M4", "SCAR", "Shotgun", "Crossbow", "AK47", "Flamethrower", "Sniper", "Minigun", "GrenadeLauncher", "Lava", "RPG", "Tesla"];

    static CharacterBehaviour Bird => PlayerYard.Bird;

    void Open()
    {
        StartIn(world: 1, successes: 9);
        PlayerYard.Open();
    }

    /// Alone, and never too hot.
    static void Take(string weapon)
    {
        foreach (var old in Bird.Combat.Weapons.GetAll().ToArray()) Bird.Combat.Weapons.RemoveWeapon(old.Data);
        Assert.True(Bird.Combat.Weapons.TryAddWeapon(Find<WeaponData>("Weapon " + weapon), 0, true, true));
    }

    static Node Wall(float z)
    {
        var parent = Scenes.Current.Add(new Node("Walls"));
        PlayerYard.Block(parent, "Thin wall", Layers.Obstacle, new(0, 4, z), new(12, 8, .2f));
        return parent;
    }

    /// At the nearest one the muzzle reaches through, and every gun fires at whoever stands right behind a wall.
    [Theory]
    [InlineData(20)]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(144)]
    [InlineData(240)]
    public void Nothing_passes_a_thin_wall(int framesPerSecond)
    {
        Open();
        foreach (float wallAt in (float[])[.55f, 1.1f, 2.1f])
        {
            var wall = Wall(wallAt);
            var raider = TestRaider.Stand(new(0, 0, wallAt + .6f), health: 100000);
            foreach (string weapon in weapons)
            {
                Take(weapon);
                int shots = 0;
                void Count() => shots++;
                CharacterBehaviour.OnShoot += Count;
                Loop.Play(2.4f, 1f / framesPerSecond);
                CharacterBehaviour.OnShoot -= Count;
                Assert.True(shots > 0, $"{weapon} did not fire");
                Assert.True(raider.CurrentHealth == raider.MaxHealth, $"{weapon} shot through a wall at {wallAt} m");
            }
            raider.Node.Destroy();
            wall.Destroy();
            Loop.Frame(.01f);
        }
    }

    /// Its weapon is kept cool from outside, and the first seconds fill all pools.
    [Fact]
    public void Firing_allocates_nothing()
    {
        Open();
        TestRaider.Stand(new(0, 0, 3.5f), health: 1e9f);
        foreach (string weapon in weapons)
        {
            Take(weapon);
            var held = Bird.Combat.Weapons.CurrentWeapon;
            long allocated = 0;
            int shots = 0;
            CharacterBehaviour.OnShoot += () => shots++;
            for (int frame = 0; frame < 900; frame++)
            {
                long before = GC.GetAllocatedBytesForCurrentThread();
                Loop.Frame(1 / 60f);
                if (frame > 480) allocated += GC.GetAllocatedBytesForCurrentThread() - before;
                for (int i = 0; i < 60; i++) held.UpdateCooldown(1);
            }
            Assert.True(shots > 0 && allocated == 0, $"{weapon} took {allocated} bytes for {shots} shots");
        }
    }
}
