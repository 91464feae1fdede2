using System.Numerics;
using Magpie.Core;
using Magpie.Hud;
using Magpie.Run;
using Magpie.Tutorial;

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

    /// Whatever the player has in hand, the egg is thrown and the popup answered with it.
    [Theory]
    [InlineData("keys")]
    [InlineData("finger")]
    [InlineData("gamepad")]
    public void Hints_are_followed_with_every_device(string device)
    {
        Land(world: 0, successes: 0);
        if (device == "gamepad") Input.Push(new InputEvent(InputKind.PadConnected));
        Steer(Vector3.UnitZ);
        Loop.Play(.2f);
        Steer(default);
        Bird.Movement.SetPosition(new(0, 0, 11));
        Loop.Play(1);
        Assert.True(Pause.IsOnly(PauseReason.GrenadePrompt));
        Answer(Scenes.Current.Find<GadgetSlotUI>()!.Node, KeyCode.Q, PadButton.X);
        Assert.False(Pause.IsHeld(PauseReason.GrenadePrompt));

        SetClock(90.05f);
        Loop.Play(1);
        var popup = TutorialPopupUI.Instance!;
        Answer(popup.titleText.Node, KeyCode.Enter, PadButton.A);
        Assert.True(popup.IsOpen, "It is to be read first");
        Loop.Play(1);
        Answer(popup.titleText.Node, KeyCode.Enter, PadButton.A);
        Assert.Equal((false, 1f), (popup.IsOpen, Time.Scale));

        void Answer(Node at, KeyCode key, PadButton button)
        {
            if (device == "keys") TestPointer.Tap(key);
            else if (device == "finger") TestPointer.Click(at);
            else
            {
                Input.Push(InputEvent.PadDown(button));
                Loop.Frame(.02f);
                Input.Push(InputEvent.PadUp(button));
            }
            Loop.Play(.2f);
        }
    }

    [Fact]
    public void Who_quits_at_a_hint_finds_the_game_running_and_practises_again()
    {
        Land(world: 0, successes: 0);
        Bird.Movement.SetPosition(new(0, 0, 11));
        Loop.Play(.5f);
        Assert.Equal(0, Time.Scale);
        Scenes.Load(Nowhere);
        Loop.Play(.1f);
        Assert.Equal((1f, 0), (Time.Scale, World.CurrentWorldIndex));
        LandAgain();
        Bird.Movement.SetPosition(new(0, 0, 11));
        Loop.Play(.5f);
        Assert.True(Pause.IsOnly(PauseReason.GrenadePrompt));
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
