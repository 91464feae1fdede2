using System.Numerics;
using Magpie.Core;
using Magpie.Run;

namespace Magpie.GameTests;

/// Roofs let the player see the bird behind them.
public sealed class BuildingTests : GameTest
{
    static readonly Key baseColor = "_BaseColor";

    [Fact]
    public void A_house_is_see_through_while_the_bird_is_behind_it()
    {
        Start();
        Loop.Frame(.01f);
        PlayerYard.Open();
        var eye = new Node("Eye") { LocalAngles = new(67, 0, 0) };
        eye.Add(new Camera());
        Scenes.Current.Add(eye);
        var house = new Node("House") { Layer = Layers.Obstacle, Position = new(12, 0, 0) };
        var view = house.Add(new MeshView { Mesh = "world/house small red" });
        house.Add(new BoxCollider { Center = new(0, 2.2f, 0), Size = new(5.5f, 4.5f, 4.3f) });
        // A second shape of the same house.
        house.Add(new BoxCollider { Center = new(0, 2.2f, 0), Size = new(5, 4, 4) });
        house.Add(new BuildingFader());
        Scenes.Current.Add(house);
        Scenes.Current.Add(new Node("Detector")).Add(new PlayerOcclusionDetector { occlusionLayer = LayerMask.Of(Layers.Obstacle) });

        Stand(new(12, 0, -4));
        Assert.Equal((2000, 1f), (view.SharedMaterial.Queue, Alpha()));
        Stand(new(12, 0, 2.6f));
        Assert.Equal((3000, .2f), (view.SharedMaterial.Queue, Alpha()));
        // Half back, and hidden again: it goes on from where it was.
        PlayerYard.Bird.Movement.SetPosition(new(12, 0, -4));
        eye.Position = new(12, 20, -12.5f);
        Loop.Play(.25f);
        Assert.InRange(Alpha(), .3f, .99f);
        Stand(new(12, 0, 2.6f));
        Assert.Equal(.2f, Alpha());
        Stand(new(12, 0, -4));
        Assert.Equal((2000, 1f), (view.SharedMaterial.Queue, Alpha()));
        Assert.Null(view.Overridden(baseColor, 0));

        float Alpha() => view.Overridden(baseColor, 0)?.W ?? 1;
        void Stand(Vector3 at)
        {
            PlayerYard.Bird.Movement.SetPosition(at);
            eye.Position = at + new Vector3(0, 20, -8.5f);
            Loop.Play(.6f);
        }
    }
}
