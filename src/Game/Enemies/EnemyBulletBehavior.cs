using Magpie.Core;
using Magpie.Player;
using Magpie.Rivals;
using Magpie.Run;

namespace Magpie.Enemies;

/// What enemies shoot: it flies straight on, through other enemies, until it meets the player, a rival or something solid.
public class EnemyBulletBehavior : Component
{
    /// Flies until it meets something.
    protected const float Endless = -1;
    static readonly Key PARTICLE_HIT_HASH = "Shotgun Hit", PARTICLE_WALL_HIT_HASH = "Shotgun Wall Hit";

    protected float damage, speed, selfDestroyDistance = Endless, distanceTraveled;
    Vector3 stepStart;

    public bool FiredByBoss { get; set; }

    public virtual void Init(float damage, float speed, float selfDestroyDistance)
    {
        (this.damage, this.speed, this.selfDestroyDistance, distanceTraveled) = (damage, speed, selfDestroyDistance, 0);
        Node.Active = true;
    }

    protected override void OnStep()
    {
        stepStart = Node.Position;
        float way = speed * Time.Delta;
        Node.Position += Node.Forward * way;
        distanceTraveled += way;
        if (selfDestroyDistance != Endless && distanceTraveled >= selfDestroyDistance) SelfDestroy();
    }

    protected override void OnTouchEnter(Collider other)
    {
        if (FakePvpSettings.EnemiesCanDamageBotsEnabled && other.Node.GetInParents<IFakePvpDamageable>() is { } bot)
        {
            Burst(other, PARTICLE_HIT_HASH, isSeen: bot.TakeDamage(damage, Node.Position, Node.Forward, false, null, false, false));
        }
        else if (other.Node.Layer == Layers.Player)
        {
            if (other.Node.Get<CharacterBehaviour>() is { } player) Burst(other, PARTICLE_HIT_HASH, isSeen: player.Health.TakeDamage(damage, null, FiredByBoss ? "boss" : "enemy_pve"));
        }
        else if (PhysicsPropCombat.TryApplyBulletHit(other, Node.Position, Node.Forward, speed) || other.Node.Layer == Layers.Obstacle || other.Node.Layer == Layers.Ground)
        {
            Burst(other, PARTICLE_WALL_HIT_HASH);
        }
    }

    /// Refused hits are not seen.
    void Burst(Collider other, Key effect, bool isSeen = true)
    {
        // It is a step farther already.
        var way = Node.Position - stepStart;
        if (isSeen) ParticlesController.PlayParticle(effect)?.SetPosition(other.Ray(stepStart, way, way.Length(), out var hit) ? hit.Point : Node.Position);
        SelfDestroy();
    }

    public void SelfDestroy() => Node.Destroy();
}
