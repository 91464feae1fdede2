namespace Magpie.Player;

/// Not built yet: gives the bird its model.
public sealed class CharacterGraphicsController : Component
{
    public void SetGraphics(Template? model, bool playParticle, bool playAnimation) { }
}

/// Not built yet: moves the model of a bird.
public sealed class TinyBirdClipDriver : Component
{
    /// Reaches for a thing and stows it away.
    public void PlayPickupStow(Vector3 grabWorldPoint) { }
}
