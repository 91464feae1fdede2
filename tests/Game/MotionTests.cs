using System.Numerics;

namespace Magpie.GameTests;

/// Clips, models and controllers together, as the player sees them.
public sealed class MotionTests : GameTest
{
    public static TheoryData<string> Heroes => [.. MeshFile.Names.Where(n => n.StartsWith("hero/"))];

    [Fact]
    public void Every_controller_finds_its_clips()
    {
        // A missing clip writes an error line, which fails the test.
        foreach (string name in AnimController.Names)
        {
            AnimController controller = name;
            Assert.NotEmpty(controller.Clips);
        }
    }

    [Theory]
    [MemberData(nameof(Heroes))]
    public void A_hero_carries_its_gun_level_and_never_sinks_in(string model)
    {
        Loop.Start();
        var node = new Node("Hero");
        node.Add(new MeshView { Mesh = model });
        var animator = node.Add(new Animator { Controller = "hero" });
        Scenes.Current.Add(node);
        Node weapon = node.FindDeep("Weapon_R")!, right = node.FindDeep("Feet_R")!, left = node.FindDeep("Feet_L")!, chest = node.FindDeep("Body")!;
        float sole = right.Position.Y;
        foreach (bool runs in (bool[])[false, true])
        {
            animator.Set("IsRunning", runs);
            Loop.Play(.3f);
            for (int i = 0; i < 60; i++)
            {
                Loop.Frame(1 / 60f);
                Assert.InRange(Calc.Angle(weapon.Forward, node.Forward), 0, 3);
                Assert.InRange(weapon.Position.Z, chest.Position.Z + .3f, 1);
                Assert.InRange(MathF.Min(right.Position.Y, left.Position.Y), sole - .02f, sole + .2f);
            }
        }
    }
}
