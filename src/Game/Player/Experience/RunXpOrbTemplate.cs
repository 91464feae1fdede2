namespace Magpie.Player;

static class RunXpOrbTemplate
{
    /// At a scale of .28 about as large as a coin.
    [Template("run/xp orb")]
    static Node Orb()
    {
        var blue = Color.Hex("5FD8FF");
        var orb = new Node("Xp Orb");
        var star = orb.Child("Model");
        star.LocalScale = new(2.2f);
        star.Add(new MeshView { Mesh = "loot/Star", Shadow = false });
        star.Add(new BulletSpinVisual { localSpinDegreesPerSecond = new(0, 200, 0) });
        var halo = orb.Child("Halo");
        halo.Add(new ParticleEffect
        {
            Sprite = "glow", Color = Gradient.Of(blue with { A = .55f }), Size = 3.4f, Life = .3f, Duration = .28f, Loop = true, Bursts = [new(0, 1)],
            Speed = 0, Shape = ParticleShape.Point, Local = true, Power = 1.4f,
        });
        var trail = orb.Add(new Trail { Time = .16f, StartWidth = .22f, Color = Gradient.Of(blue, blue with { A = 0 }), Emitting = false });
        orb.Add(new RunXpOrb { trail = trail });
        return orb;
    }
}
