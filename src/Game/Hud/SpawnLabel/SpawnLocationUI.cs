namespace Magpie.Hud;

/// Not built yet: says where the bird has landed.
public sealed class SpawnLocationUI : Component
{
    public void Show() { }
}
