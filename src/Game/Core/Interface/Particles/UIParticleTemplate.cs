namespace Magpie.Core;

static class UIParticleTemplate
{
    [Template("interface/particle")]
    public static Node Particle()
    {
        var node = new RectNode("Particle");
        node.Add(new UIParticle { image = node.Add(new Image { TakesInput = false }) });
        return node;
    }
}
