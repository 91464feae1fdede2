namespace Magpie.Hud;

/// Not built yet: the ring on the ground that shows which bird is the player's.
public sealed class PlayerFootRing : Component
{
    public void Hide() => Node.Active = false;
}
