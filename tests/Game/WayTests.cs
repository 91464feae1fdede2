using Magpie.Hud;
using Magpie.Run;

namespace Magpie.GameTests;

/// Arrows on the ground lead round everything that stands there.
public sealed class WayTests : RunTest
{
    protected override Template MapTemplate => "Map 2A";

    static Vector3[] Arrows => [.. ExtractionPathGuide.Instance!.Node.Find("Extraction Path Arrows")!.AllInChildren<SpriteView>().Select(a => a.Node.Position)];

    [Fact]
    public void Arrows_lead_from_everywhere_to_every_pad_and_through_no_house()
    {
        Land();
        var found = new Collider[8];
        foreach (var point in ActiveMap.SpawnPoints)
            foreach (var zone in ActiveMap.Instance!.Node.AllInChildren<ExtractionZoneBehaviour>(inactive: true))
            {
                Bird.Movement.SetPosition(point);
                ExtractionPathGuide.Instance!.ClearExternalTarget(false);
                Assert.True(ExtractionPathGuide.Instance.SetExternalTarget(zone.Node), $"No way from {point} to {zone.displayName}");
                var arrows = Arrows;
                // The next one begins beyond the edge of a narrow window.
                Assert.InRange(Calc.Flat(arrows[0] - Bird.Node.Position).Length(), 1.9f, 2.1f);
                foreach (var arrow in arrows)
                    Assert.True(Physics.Overlap(arrow with { Y = 1 }, .2f, LayerMask.Of(Layers.Obstacle), found) == 0, $"The way from {point} to {zone.displayName} leads through something at {arrow}");
            }
    }

    [Fact]
    public void An_open_pad_matters_more_than_whatever_else_they_lead_to()
    {
        Land();
        var chest = ActiveMap.Chests[0].Node;
        Assert.True(ExtractionPathGuide.Instance!.SetExternalTarget(chest));
        SetClock(59);
        Loop.Play(.5f);
        Assert.False(ExtractionPathGuide.Instance.IsExternalGuideActive);
        Assert.False(ExtractionPathGuide.Instance.SetExternalTarget(chest));
        Assert.NotEmpty(Arrows);
        StandOnPad();
        Loop.Play(.2f);
        Assert.Empty(Arrows);
    }
}
