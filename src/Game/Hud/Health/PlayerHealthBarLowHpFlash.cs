namespace Magpie.Hud;

/// Not built yet: the bird's health bar blinks while it has little left.
public sealed class PlayerHealthBarLowHpFlash : Component
{
    public void SyncFromPlayer() { }
}
