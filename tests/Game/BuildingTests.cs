using Magpie.Run;

namespace Magpie.GameTests;

/// Roofs let the player see the bird behind them.
public sealed class BuildingTests : RunTest
{
    static readonly Key baseColor = "_BaseColor";
    static readonly Vector3 behind = new(13, 0, 29.5f), before = new(13, 0, 18), atTheDoor = new(14, 0, 22);

    protected override Template MapTemplate => "Map 2A";

    [Fact]
    public void A_house_is_see_through_while_the_bird_is_behind_it()
    {
        Land();
        Bird.Health.MakeInvulnerable(100);
        var view = ActiveMap.Instance!.Node.FindDeep("house large red")!.Get<MeshView>()!;
        // A second shape of the same house.
        view.Node.Add(new BoxCollider { Center = new(0, 2, 0), Size = new(5, 4, 4) });

        Stand(atTheDoor);
        Assert.Equal((2000, 1f), (view.SharedMaterial.Queue, Alpha()));
        Stand(behind);
        Assert.Equal((3000, .2f), (view.SharedMaterial.Queue, Alpha()));
        // Half back, and hidden again: it goes on from where it was.
        Stand(before, .25f);
        Assert.InRange(Alpha(), .21f, .99f);
        Stand(behind);
        Assert.Equal(.2f, Alpha());
        Stand(before);
        Assert.Equal((2000, null), (view.SharedMaterial.Queue, view.Overridden(baseColor, 0)));

        float Alpha() => view.Overridden(baseColor, 0)?.W ?? 1;
    }

    static void Stand(Vector3 at, float seconds = 1.5f)
    {
        Bird.Movement.SetPosition(at);
        Loop.Play(seconds);
    }
}
