namespace Magpie.Player;

/// How the rings around birds and their targets are put together.
static class AimTemplates
{
    /// On the ground below whoever is aimed at.
    [Template("aim/target ring")]
    static Node TargetRing()
    {
        var ring = new Node("Target ring");
        var picture = new Node("Picture") { LocalPosition = new(0, .05f, 0), LocalAngles = new(90, 0, 0) };
        picture.Add(new SpriteView { Sprite = "target ring", Order = 20 });
        ring.Add(picture);
        return ring;
    }

    /// As wide as the gun reaches. It leaves the bird when the bird comes into play.
    public static AimRingBehavior Ring(Node bird)
    {
        var ring = bird.Child("Aim ring", new(0, .05f, 0));
        ring.Add(new MeshView { Material = new("unlit") { Queue = 3000 }, Shadow = false });
        return ring.Add(new AimRingBehavior { color = Color.White with { A = .55f } });
    }
}
