namespace Magpie.Hud;

/// Builds the bars that templates of characters carry. The bar leaves its owner when it is initialised.
public static class HealthBars
{
    public static HealthbarBehaviour Hero(Node owner) => Build(owner);
    public static HealthbarBehaviour Raider(Node owner) => Build(owner);
    public static HealthbarBehaviour Boss(Node owner) => Build(owner);

    static HealthbarBehaviour Build(Node owner)
    {
        var bar = new RectNode("Health Bar");
        owner.Add(bar);
        bar.Add(new Canvas { Kind = CanvasKind.World, TakesInput = false });
        return bar.Add(new HealthbarBehaviour());
    }
}
