using System.Numerics;
using Magpie.Run;

namespace Magpie.GameTests;

/// Newcomers on their first island, as they find it.
public sealed class PracticeTests : RunTest
{
    protected override Template MapTemplate => "Map 1";
    protected override bool IsTold => true;

    /// Somebody who has never played follows the path, shoots what comes and waits on the pad.
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void A_newcomer_gets_away(ulong seed)
    {
        Land(world: 0, successes: 0, seed);
        Input.Push(new InputEvent(InputKind.PadConnected));
        var way = new NavPath();
        bool isThere = Loop.Until(() =>
        {
            TestPlayer.FollowHint();
            Nav.Path(Bird.Node.Position, Pad.Node.Position, way);
            Steer(way.Corners.Count > 1 ? way.Corners[1] - Bird.Node.Position : default);
            return Calc.Flat(Pad.Node.Position - Bird.Node.Position).Length() < 2;
        }, atMost: 60);
        Assert.True(isThere, $"The bird stands at {Bird.Node.Position} with {Bird.Health.CurrentHealth} health");
        Steer(default);
        Assert.False(Pad.IsOpen);
        Assert.True(Loop.Until(() => { TestPlayer.FollowHint(); return World.CurrentWorldIndex == 1; }, atMost: 90), $"{Clock} s left, {Bird.Health.CurrentHealth} health");
    }

    /// With all that rocks, waves and patrols.
    [Fact]
    public void A_quiet_frame_allocates_nothing()
    {
        Land(world: 0, successes: 0);
        Loop.Play(5);
        Assert.Equal(0, new[] { AllocatedIn(40), AllocatedIn(40), AllocatedIn(40) }.Min());
    }

    static void Steer(Vector3 way)
    {
        if (way != default) way = Vector3.Normalize(way);
        Input.Push(InputEvent.PadMove(PadAxis.LeftX, way.X));
        Input.Push(InputEvent.PadMove(PadAxis.LeftY, way.Z));
    }
}
