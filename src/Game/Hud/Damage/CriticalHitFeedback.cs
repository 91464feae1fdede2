namespace Magpie.Hud;

/// Numbers over whoever takes damage: they rise over others and sink, in red, over the player's bird.
public static class CriticalHitFeedback
{
    static readonly Color PlayerDamageColor = Color.Red;
    /// Nearer to the camera than the head, or it would rise into the health bar.
    const float PlayerNumberAhead = -.5f;

    public static void SpawnDamageText(Node? target, float headOffsetY, float damage, bool isCritical, bool isPlayerIncoming, bool isFinisher = false)
    {
        if (!target.Exists()) return;
        var head = new Vector3(0, headOffsetY, 0);
        Span<char> number = stackalloc char[16];
        number[0] = '-';
        ((int)MathF.Ceiling(damage)).TryFormat(number[1..], out int digits);
        number = number[..(digits + 1)];
        if (isPlayerIncoming)
        {
            DamagePopupController.Spawn(target, head with { Z = PlayerNumberAhead }, number, 1, PlayerDamageColor, descendOnFade: true);
            return;
        }
        bool isSpecial = isCritical || isFinisher;
        DamagePopupController.Spawn(target, head, number, isSpecial ? DamagePopupController.CriticalNumberScale : 1, Color.White, descendOnFade: false);
        if (!isSpecial) return;
        head.Y += DamagePopupController.CriticalLabelExtraOffsetY;
        DamagePopupController.Spawn(target, head, isFinisher ? "FINISHER" : "CRITICAL", DamagePopupController.CriticalLabelScale, Color.White, descendOnFade: false);
    }
}
