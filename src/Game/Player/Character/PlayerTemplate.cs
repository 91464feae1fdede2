using Magpie.Hud;

namespace Magpie.Player;

/// What the player's bird is made of, except for its model: that comes with the chosen hero.
static class PlayerTemplate
{
    [Template("hero/[CHARACTER]")]
    static Node Build()
    {
        var bird = new Node("[CHARACTER]") { Layer = Layers.Player, Tag = "Player" };
        bird.Add(new CapsuleCollider { Center = new(0, .9f, 0), Radius = .35f, Height = 1.8f });
        bird.Add(new Body { Kinematic = true });
        bird.Add(new NavAgent { Enabled = false });

        var detector = bird.Child("Enemy Detector");
        detector.Layer = Layers.Volume;
        detector.Add(new SphereCollider { IsTrigger = true });

        bird.Add(new CharacterBehaviour());
        bird.Add(new CharacterMovement());
        bird.Add(new CharacterHealth
        {
            healthbarBehaviour = HealthBars.Hero(bird),
            healingParticle = Effect(bird, "effect/heal"),
            godModeParticle = Effect(bird, "effect/shield"),
        });
        bird.Add(new CharacterTargeting { EnemyDetector = detector.Add(new EnemyDetector()) });
        bird.Add(new CharacterCombat());
        bird.Add(new PlayerWeaponInventory());
        bird.Add(new PlayerGadgetController());
        bird.Add(new CharacterGraphicsController { hitVfx = "effect/ruffled" });
        bird.Add(new PerkManager());
        bird.Add(new CharacterSwapController());
        bird.Add(new CharacterInteraction());
        PlayerFootRing.AddTo(bird);
        bird.Add(((Template)"effect/LevelUpParticle").Build());
        return bird;
    }

    static ParticleEffect Effect(Node bird, Template template)
    {
        var effect = bird.Add(template.Build()).Get<ParticleEffect>()!;
        effect.PlayOnEnable = false;
        return effect;
    }
}
