namespace Magpie.Player;

/// Not built yet: the player's bird as it comes into a run.
static class PlayerTemplate
{
    [Template("hero/[CHARACTER]")]
    static Node Build()
    {
        var bird = new Node("[CHARACTER]") { Layer = Layers.Player, Tag = "Player" };
        bird.Add(new CapsuleCollider { Center = new(0, .9f, 0), Radius = .35f, Height = 1.8f });
        bird.Add(new Body { Kinematic = true });
        bird.Add(new NavAgent());
        var model = bird.Child("Model");
        model.Add(new MeshView { Mesh = "hero/Pica" });
        model.Add(new Animator { Controller = "hero" });
        bird.Add(new CharacterBehaviour());
        return bird;
    }
}
