namespace Magpie.Hud;

/// Not built yet: numbers over whoever takes damage.
public static class CriticalHitFeedback
{
    public static void SpawnDamageText(Node? target, float headOffsetY, float damage, bool isCritical, bool isPlayerIncoming, bool isFinisher = false) { }
}
