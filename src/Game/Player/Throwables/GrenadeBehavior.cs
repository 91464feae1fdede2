using Magpie.Enemies;
using Magpie.Rivals;

namespace Magpie.Player;

/// Explodes where it lands. Raiders throw it too.
public sealed class GrenadeBehavior : BaseThrowableBehavior
{
    const float SphereLead = .25f;
    static readonly Key BaseColor = "_BaseColor";

    // Set by the template.
    /// Grows to where it will hurt.
    public required Node graphics { get; init; }
    public required MeshView sphereRenderer { get; init; }
    public Color startColor { get; init; } = Color.Hex("FFE45C") with { A = .12f };
    public Color endColor { get; init; } = Color.Hex("FF4B3E") with { A = .34f };
    public float explosionRadius { get; private set; } = 4.5f;
    public bool damagePlayer { get; set; } = true;
    public bool damageEnemies { get; set; } = true;

    float _damage;
    bool _respectEnemiesCanDamageBotsSetting;

    public void SetDamage(float damage) => _damage = damage;
    public void SetDamageTargets(bool damagePlayer, bool damageEnemies) => (this.damagePlayer, this.damageEnemies) = (damagePlayer, damageEnemies);
    public void SetRespectEnemiesCanDamageBotsSetting(bool respect) => _respectEnemiesCanDamageBotsSetting = respect;

    public void SetRadius(float radius)
    {
        explosionRadius = radius;
        if (SphereCollider != null) SphereCollider.Radius = radius;
    }

    protected override void SetupVisuals()
    {
        sphereRenderer.Override(BaseColor, startColor);
        graphics.LocalScale = Vector3.Zero;
    }

    protected override void ApplyVisualAnimations(float totalDuration)
    {
        base.ApplyVisualAnimations(totalDuration);
        Motion.Value(startColor, endColor, totalDuration, color => sphereRenderer.Override(BaseColor, color)).Ease(easing).BindTo(this);
        graphics.ScaleTo(explosionRadius, MathF.Max(0, totalDuration - SphereLead)).Ease(easing).BindTo(this);
    }

    protected override void OnLand()
    {
        var player = CharacterBehaviour.GetBehaviour().OrNull();
        // What can't hurt the player is the player's own.
        var attacker = damagePlayer ? null : player?.Node;
        PlayDefaultExplosionEffects(explosionRadius);
        if (damagePlayer && player != null && Vector3.Distance(player.Node.Position, Node.Position) <= explosionRadius) player.Health.TakeDamage(_damage, null, "enemy_pve");
        if (damageEnemies) HurtEnemies(attacker);
        FakePvpExplosionDamage.DamageBotsInRadius(Node.Position, explosionRadius, _damage, _respectEnemiesCanDamageBotsSetting, attacker);
        Node.Destroy();
    }

    void HurtEnemies(Node? attacker)
    {
        foreach (var enemy in Blast.EnemiesWithin(Node.Position, explosionRadius, alsoUnlisted: true))
            if (enemy.IsAlive()) enemy.TakeDamage(_damage, Node.Position, Blast.Away(Node.Position, enemy.Node.Position), true, attacker, false, false);
    }
}
