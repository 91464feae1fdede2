namespace Magpie.Rivals;

/// Whoever can be hurt like a rival bird.
public interface IFakePvpDamageable
{
    /// Whether it hurt. A hit from neither the player nor another rival comes from an enemy or a barrel.
    bool TakeDamage(float damage, Vector3 hitPoint, Vector3 hitDirection, bool fromPlayer, FakePvpBotBehaviour? attackerBot, bool isCritical, bool isFinisher);
}
