using System.Numerics;
using Magpie.Core;
using Magpie.Enemies;
using Magpie.Player;
using Magpie.Run;

namespace Magpie.GameTests;

/// The scooter in Harbour Town.
public sealed class RideTests : RunTest
{
    public enum End { Time, Death, Pad, Leaving }

    protected override Template MapTemplate => "Map 2A";

    static WorldMotorcycle Scooter => Scenes.Current.Find<WorldMotorcycle>()!;

    void Mount()
    {
        Land();
        PlayerYard.TakeStick();
        Assert.True(Loop.Until(() => Scenes.Current.Find<WorldMotorcycle>() != null, atMost: 70), "No scooter comes");
        Bird.Health.MakeInvulnerable(.1f);
        Bird.Movement.SetPosition(Scooter.Node.Position);
        Loop.Play(.1f);
        Assert.True(PlayerMotorcycleRider.IsRiding);
    }

    static void Steer(float degrees) => PlayerYard.Steer(MathF.Sin(degrees * MathF.PI / 180), MathF.Cos(degrees * MathF.PI / 180));

    /// However it ends, the bird has its wings free again.
    [Theory]
    [InlineData(End.Time)]
    [InlineData(End.Death)]
    [InlineData(End.Pad)]
    [InlineData(End.Leaving)]
    public void A_ride_ends(End end)
    {
        Mount();
        foreach (var enemy in EnemyDirector.Instance!.ActiveEnemies.ToArray()) enemy.Node.Active = false;
        Steer(30);
        Loop.Play(2);
        Assert.InRange(Bird.Movement.MovementVelocity.Length(), 10, 17);
        switch (end)
        {
            case End.Time:
                Assert.True(Loop.Until(() => !PlayerMotorcycleRider.IsRiding, atMost: 14));
                var scooter = Scooter;
                Loop.Play(.5f);
                Assert.False(scooter.Exists());
                break;
            case End.Death:
                Kill();
                Loop.Play(3);
                GameController.OnRevive();
                Loop.Play(.5f);
                break;
            case End.Pad:
                SetClock(50);
                Loop.Play(5);
                PlayerYard.Steer(0, 0);
                Assert.True(Loop.Until(() => !PlayerMotorcycleRider.IsRiding, atMost: 14));
                break;
            case End.Leaving:
                Scenes.Load("Menu");
                Loop.Play(1);
                Assert.False(PlayerMotorcycleRider.IsRiding);
                LandAgain();
                PlayerYard.TakeStick();
                break;
        }
        Assert.False(PlayerMotorcycleRider.IsRiding);
        Assert.Equal(Bird.Node, Bird.Visuals.Graphics!.Node.Parent);
        Assert.True(Bird.Combat.Weapons.CanShoot && Bird.Combat.Weapon!.Node.ActiveInTree);
        Steer(0);
        Loop.Play(.5f);
        Assert.InRange(Bird.Movement.MovementVelocity.Length(), 4, 7);
    }

    [Fact]
    public void A_ride_through_the_town_never_leaves_the_ground_or_gets_stuck()
    {
        Mount();
        Bird.Health.MakeInvulnerable(60);
        var dice = new Random(3);
        float least = float.MaxValue;
        for (int turn = 0; turn < 20 && PlayerMotorcycleRider.IsRiding; turn++)
        {
            Steer(dice.Next(360));
            var from = Bird.Node.Position;
            Loop.Play(.6f);
            least = MathF.Min(least, Vector3.Distance(from, Bird.Node.Position));
            Assert.True(Nav.Sample(Bird.Node.Position, .3f, out _), $"Off the ground at {Bird.Node.Position}");
        }
        Steer(90);
        Loop.Play(1);
        Steer(270);
        var here = Bird.Node.Position;
        Loop.Play(1);
        Assert.True(Vector3.Distance(here, Bird.Node.Position) > 1, $"Stuck at {here}");
    }
}
