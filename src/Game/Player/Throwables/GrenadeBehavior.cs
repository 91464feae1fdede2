namespace Magpie.Player;

/// Explodes where it lands.
public sealed class GrenadeBehavior : BaseThrowableBehavior
{
    public void SetDamage(float damage) { }
    public void SetRadius(float radius) { }
    public void SetDamageTargets(bool damagePlayer, bool damageEnemies) { }
    public void SetRespectEnemiesCanDamageBotsSetting(bool respect) { }
}
