namespace Magpie.Rivals;

/// Not built yet: whoever can be hit like a rival bird. Until then nobody can.
public interface IFakePvpDamageable
{
    /// Whether it hurt.
    bool TakeDamage(float damage, Vector3 hitPoint, Vector3 hitDirection, bool fromPlayer, FakePvpBotBehaviour? attackerBot, bool isCritical, bool isFinisher);
}
