using static Magpie.Core.EffectParts;

namespace Magpie.Core;

/// The effects that belong to something: guns, birds, engines, the weather. Whoever owns one says when it plays.
static class FixedEffects
{
    #region Guns

    /// They shoot ahead, and ride on the gun.
    [Template("effect/muzzle small")]
    static Node MuzzleSmall() => Muzzle("Muzzle Small", .55f, 0);

    [Template("effect/muzzle wide")]
    static Node MuzzleWide() => Muzzle("Muzzle Wide", .95f, 7);

    static Node Muzzle(string name, float size, int sparks)
    {
        var star = Flash("particle/burst", Light, .06f, size, power: 2);
        var glow = Flash("glow", Gold, .08f, size * 2, power: 1.5f);
        star.Local = glow.Local = true;
        if (sparks == 0) return Lasting(name, star, Part(glow));
        return Lasting(name, star, Part(glow), Part(Ahead(Burst(sparks, "particle/streak", Fading(Light), new(.08f, .16f), new(8, 14), new(.12f, .2f)), 22)));
    }

    [Template("effect/muzzle flame")]
    static Node MuzzleFlame()
    {
        var flame = Ahead(Burst(0, null, new([(0, Light), (.2f, Gold), (.55f, Fire), (.85f, Ember)], [(0, .9f), (.6f, .8f), (1, 0)]), new(.3f, .45f), new(10, 13), new(.3f, .5f), new(new CurveKey(0, .4f, 0, 3), new CurveKey(1, 2.2f))), 11);
        (flame.Form, flame.Rate, flame.Loop, flame.Power, flame.Drag, flame.Duration) = (QuadShape.Puff, 95, true, 1.5f, .8f, 1);
        return Lasting("Muzzle Flame", flame);
    }

    [Template("effect/muzzle spark")]
    static Node MuzzleSpark()
    {
        var bolts = Burst(3, "particle/bolt", Cooling(Color.White, Bolt), new(.08f, .14f), new(.4f, 1), new(.25f, .5f));
        (bolts.Local, bolts.Power) = (true, 1.8f);
        return Lasting("Muzzle Spark", Flash("glow", Spark, .14f, 1.2f, power: 1.8f), Part(bolts));
    }

    static ParticleEffect Ahead(ParticleEffect effect, float angle)
    {
        (effect.Shape, effect.Angle) = (ParticleShape.Cone, angle);
        if (effect.Sprite != null) effect.Stretch = .03f;
        return effect;
    }

    /// Its object stays when it is over.
    static Node Lasting(string name, ParticleEffect first, params Node[] others)
    {
        var effect = Effect(name, first, others);
        first.WhenDone = Done.Nothing;
        return effect;
    }

    #endregion

    #region Birds and robots

    [Template("effect/heal")]
    static Node Heal()
    {
        var signs = Burst(0, "particle/plus", Fading(Color.Hex("D6FFC4"), .6f), new(.6f, .9f), new(1.2f, 2), new(.34f, .55f));
        (signs.Shape, signs.Box, signs.Rate, signs.Duration, signs.Turn) = (ParticleShape.Box, new(1.3f, 1.3f, .2f), 20, .5f, 0);
        return Lasting("Heal", Nothing(), OnGround(Flash("glow", Color.Hex("D6FFC4") with { A = .7f }, .5f, 2.6f)), Part(signs, new(0, .3f, 0), new(-90, 0, 0)));
    }

    /// Stands until it is stopped.
    [Template("effect/shield")]
    static Node Shield() => Lasting("Shield", Nothing(),
        Part(Standing("glow", Bolt with { A = .35f }, 2.9f), new(0, 1, 0)), Part(Standing("ring thin", Spark with { A = .9f }, 2.5f), new(0, 1, 0)));

    static ParticleEffect Standing(Sprite sprite, Color color, float size)
    {
        var picture = Flash(sprite, color, .32f, size, Curve.Constant(1));
        (picture.Local, picture.Loop, picture.Duration, picture.Color, picture.Turn) = (true, true, .3f, Gradient.Of(color), 0);
        return picture;
    }

    /// As far as a chain reaction reaches, at a scale of its radius.
    [Template("effect/chain reaction pulse")]
    static Node ChainReactionPulse()
    {
        var pulse = Flash("particle/dot", new(1, .45f, .1f, .35f), .35f, 2, new(new CurveKey(0, .6f, 0, 5), new CurveKey(.3f, 1), new CurveKey(1, 1)));
        var node = Effect("ChainReactionRadiusPulse", pulse);
        pulse.WhenDone = Done.Destroy;
        return node;
    }

    /// On whoever is hit. The specks get their size from the body.
    [Template("effect/ruffled")]
    static Node Ruffled() => Lasting("Ruffled", Burst(6, "particle/spark", Fading(Light), new(.15f, .3f), new(2, 4), .07f).Falling(4, 2), Part(Feathers(7, 8, .6f)));

    /// Nobody bleeds: a beaten bird tumbles away in a puff of feathers.
    [Template("effect/feather puff")]
    static Node FeatherPuff() => Effect("Feather Puff", Nothing(), Part(Flash("particle/burst", Color.White, .12f, 1.8f, power: 1.3f), new(0, 1, 0)),
        Part(Puffs(7, Color.White, new(.4f, .7f), new(1.2f, 2.4f), new(.6f, 1)), new(0, .9f, 0)), Part(Feathers(14, 5, .5f), new(0, 1, 0)));

    [Template("effect/cog puff")]
    static Node CogPuff() => Effect("Cog Puff", Nothing(), Part(Flash("particle/burst", Light, .12f, 2, power: 1.5f), new(0, 1, 0)),
        Part(Puffs(6, Smoke, new(.4f, .8f), new(1, 2.2f), new(.7f, 1.1f)), new(0, .9f, 0)),
        Part(Burst(7, "particle/cog", Fading(Color.White, .8f), new(.6f, 1), new(3.5f, 6), new(.3f, .5f), Curve.Constant(1)).Falling(9, .5f, new(-400, 400)), new(0, 1, 0)),
        Part(Burst(4, "particle/spring", Fading(Color.White, .8f), new(.6f, 1), new(3, 5), new(.35f, .5f), Curve.Constant(1)).Falling(9, .5f, new(-400, 400)), new(0, 1, 0)));

    /// Under the hero.
    [Template("effect/LevelUpParticle")]
    static Node LevelUp()
    {
        var stars = Burst(0, "particle/star", Cooling(Light, Gold, .7f), new(.6f, 1), new(2.5f, 4), new(.25f, .5f));
        (stars.Shape, stars.Radius, stars.Box, stars.Rate, stars.Duration, stars.Spin) = (ParticleShape.Box, 0, new(2, 2, .2f), 30, 1, new(-200, 200));
        return Lasting("LevelUpParticle", Nothing(), OnGround(Flash("glow", Gold, .9f, 4, power: 1.4f)), OnGround(Flash("ring", Light, .5f, 4.4f)), Part(stars, new(0, .2f, 0), new(-90, 0, 0)));
    }

    #endregion

    #region Engines and weather

    [Template("effect/SmokeBurstWhite")]
    static Node SmokeBurst() => Lasting("SmokeBurstWhite", Puffs(9, Color.White, new(.4f, .8f), new(.8f, 2), new(.4f, .8f)));

    /// Flies with a missile and leaves sparks on its way.
    [Template("effect/EnergyMissileRed_Custom")]
    static Node EnergyMissile()
    {
        var trail = Burst(0, "particle/spark", Cooling(Light, Ember), new(.2f, .4f), new(.2f, .8f), new(.2f, .4f));
        (trail.Loop, trail.Duration, trail.RateByWay, trail.Power) = (true, 1, 5, 1.5f);
        return Lasting("EnergyMissileRed_Custom", Standing("glow", Ember, 1.5f), Part(Standing("particle/dot", Color.Hex("FFD0C0"), .42f)), Part(trail));
    }

    [Template("effect/landing dust")]
    static Node LandingDust() => Effect("Landing Dust", Puffs(4, Dust, new(.3f, .6f), new(.3f, .8f), new(.5f, .8f)), AlongGround(Puffs(14, Dust, new(.4f, .7f), new(3.4f, 4.2f), new(.45f, .7f))), Part(Feathers(3, 3), new(0, .6f, 0)));

    /// Under a helicopter, until it is stopped.
    [Template("effect/rotor dust")]
    static Node RotorDust()
    {
        var dust = Puffs(0, Color.Lerp(Dust, Color.White, .5f) with { A = .5f }, new(.6f, 1), new(5, 7), new(.6f, 1));
        (dust.Loop, dust.Duration, dust.Rate, dust.Radius, dust.Drag) = (true, 1, 36, 1.4f, 1.5f);
        return Lasting("Rotor Dust", Nothing(), AlongGround(dust));
    }

    /// Falls wherever the camera looks, as long as its object is active.
    [Template("effect/rain")]
    static Node Rain()
    {
        var area = new Vector3(44, 34, .01f);
        var drops = Burst(0, null, Gradient.Of(new Color(.9f, .96f, 1, .7f)), .62f, new(20, 23), .08f, Curve.Constant(1));
        (drops.Shape, drops.Box, drops.Loop, drops.Duration, drops.Rate, drops.Most, drops.Stretch) = (ParticleShape.Box, area, true, 1, 1200, 800, .09f);
        var rings = Burst(0, null, Fading(new(.95f, .99f, 1, .9f), 0), new(.25f, .4f), 0, new(.3f, .5f), Open);
        (rings.Shape, rings.Box, rings.Form, rings.Loop, rings.Duration, rings.Rate, rings.Most) = (ParticleShape.Box, area, QuadShape.Ring, true, 1, 800, 300);
        drops.PlayOnEnable = rings.PlayOnEnable = true;
        var rain = Lasting("Rain", Nothing(), Part(drops, new(0, 13, 0), new(84, 30, 0)), OnGround(rings));
        rain.Add(new SoundSource { Clip = "rainLoop", Loop = true, Volume = .35f });
        rain.Add(new RainCloud());
        return rain;
    }

    #endregion

    /// On a canvas, in its units.
    [Template("effect/confetti")]
    static Node Confetti()
    {
        var shower = new RectNode("Confetti") { Size = default };
        foreach (var color in (Color[])[Gold, Ember, Bolt, Green, Violet])
        {
            var paper = Burst(16, "particle/square", Fading(color, .8f), new(1.4f, 2.4f), new(700, 1900), new(26, 44), Curve.Constant(1)).Falling(1500, 1.1f, new(-500, 500));
            (paper.Shape, paper.Angle) = (ParticleShape.Cone, 38);
            shower.Child("Paper").Add(paper);
        }
        shower.Add(Nothing());
        return shower;
    }
}
