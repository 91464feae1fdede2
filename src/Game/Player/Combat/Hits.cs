using Magpie.Enemies;
using Magpie.Rivals;
using Magpie.Run;

namespace Magpie.Player;

/// What hurt the player, as the records of a run name it.
public static class DamageCause
{
    public const string Enemy = "enemy_pve", Boss = "boss", Rival = "fake_bot", Environment = "environment", Timeout = "timeout";
}

/// One blow, whoever deals it to whomever.
public readonly record struct Hit(float Damage)
{
    /// Where it lands, or the middle of an explosion.
    public Vector3 Point { get; init; }
    /// Explosions without a direction throw everybody outwards.
    public Vector3 Direction { get; init; }
    /// Whoever is to blame: the player's bird, a rival or an enemy.
    public Node? Attacker { get; init; }
    public string Cause { get; init; } = DamageCause.Enemy;
    /// How much of it the player's bird feels.
    public float ShareForPlayer { get; init; } = 1;
    public bool IsCritical { get; init; }
    public bool IsFinisher { get; init; }
    /// A raider beaten by this leaves its loot.
    public bool DropsLoot { get; init; } = true;
    /// The player's perks add to it what they have for this target: shots and rams, no explosions.
    public bool WithPerks { get; init; }
    /// For an explosion that is weaker farther out.
    public float? DamageAtRim { get; init; }

    /// Thrown away from its point, over the ground. Whoever stands right in the middle flies ahead.
    public Hit Towards(Node body) => Direction != default ? this : this with { Direction = Calc.Unit(Calc.Flat(body.Position - Point)) is var way && way == default ? Vector3.UnitZ : way };
}

[Flags]
public enum Victims { Player = 1, Enemies = 2, Rivals = 4, Props = 8, Everybody = 15 }

/// Somebody who can be hurt, found by whatever part of the body was touched.
public readonly struct Victim
{
    public CharacterBehaviour? Player { get; private init; }
    /// A raider, robot or boss.
    public BaseEnemyBehavior? Enemy { get; private init; }
    public IFakePvpDamageable? Rival { get; private init; }

    public static Victim Of(Node? touched)
    {
        if (!touched.Exists()) return default;
        if (touched.GetInParents<IFakePvpDamageable>() is { } rival) return new() { Rival = rival };
        return touched.GetInParents<BaseEnemyBehavior>() is { } enemy ? Of(enemy) : new() { Player = touched.GetInParents<CharacterBehaviour>() };
    }

    public static Victim Of(BaseEnemyBehavior enemy) => new() { Enemy = enemy };

    public Node? Body => Enemy?.Node ?? (Rival as Component)?.Node ?? Player?.Node;
    public IHealth? Health => Enemy ?? Body?.Get<IHealth>();
    public bool Exists => Body.Exists();
}

/// The only way to hurt anybody. Who may hurt whom is decided here.
public static class Hits
{
    /// How hard an explosion pushes what lies about, for each point of its damage.
    const float PushPerDamage = .08f, WeakestPush = 8, StrongestPush = 18;
    const float LeastAtRim = 1;

    static readonly Collider[] touched = new Collider[128];
    /// One barrel sets off the next, so explosions run inside explosions, and each needs a list of its own.
    static readonly List<Victim>[] lists = [[], [], [], []];
    static int depth;

    /// To whoever was touched. Whether it hurt.
    public static bool Deal(in Hit hit, Node? touched) => Deal(hit, Victim.Of(touched));

    public static bool Deal(in Hit hit, Victim victim)
    {
        if (!MayHurt(hit, victim)) return false;
        float damage = hit.Damage;
        bool isCritical = hit.IsCritical, isFinisher = hit.IsFinisher;
        if (hit.WithPerks) damage = PlayerDamagePipeline.ResolveHitDamage(damage, CharacterBehaviour.GetBehaviour(), victim.Health, out isCritical, out isFinisher, isEnemyTarget: victim.Enemy != null);

        var rival = hit.Attacker.OrNull()?.GetInParents<FakePvpBotBehaviour>();
        if (victim.Rival is { } other) return other.TakeDamage(damage, hit.Point, hit.Direction, IsPlayer(hit.Attacker), rival, isCritical, isFinisher);
        if (victim.Player is { } player) return player.Health.TakeDamage(damage * hit.ShareForPlayer, rival, rival != null ? DamageCause.Rival : hit.Cause);
        victim.Enemy!.TakeDamage(damage, hit.Point, hit.Direction, hit.DropsLoot, hit.Attacker.OrNull(), isCritical, isFinisher);
        return damage > 0;
    }

    /// To everybody within a radius of its point; crates and barrels there are pushed, burst or go off. How many it hurt.
    public static int DealAround(in Hit hit, float radius, Victims whom, float? push = null)
    {
        var victims = depth < lists.Length ? lists[depth] : [];
        depth++;
        int hurt = 0;
        try
        {
            FindAround(hit.Point, radius, whom, victims);
            foreach (var victim in victims)
                if (victim.Exists && Deal(hit.Towards(victim.Body!) with { Damage = DamageAt(victim.Body!, hit, radius) }, victim)) hurt++;
        }
        finally
        {
            victims.Clear();
            depth--;
        }
        if ((whom & Victims.Props) != 0 && radius > 0) PhysicsPropCombat.ApplyExplosion(hit.Point, radius, push ?? Math.Clamp(hit.Damage * PushPerDamage, WeakestPush, StrongestPush));
        return hurt;
    }

    /// Those who die meanwhile leave the lists of the run, but not this one.
    public static void FindAround(Vector3 center, float radius, Victims whom, List<Victim> found)
    {
        if ((whom & Victims.Player) != 0 && CharacterBehaviour.GetBehaviour() is { } player && IsWithin(player.Node, center, radius)) found.Add(Victim.Of(player.Node));
        if ((whom & Victims.Enemies) != 0)
        {
            var enemies = EnemyDirector.Instance.OrNull()?.ActiveEnemies;
            for (int i = 0; i < enemies?.Count; i++) Add(enemies[i], center, radius, found);
            // Some stand there without being known to the director.
            int count = Physics.Overlap(center, radius, LayerMask.Of(Layers.Enemy), touched);
            for (int i = 0; i < count; i++) Add(touched[i].Node.GetInParents<BaseEnemyBehavior>(), center, radius, found);
        }
        if ((whom & Victims.Rivals) != 0)
        {
            var bots = FakePvpBotDirector.Instance.OrNull()?.ActiveBots;
            for (int i = 0; i < bots?.Count; i++)
                if (bots[i].Exists() && IsWithin(bots[i].Node, center, radius)) found.Add(Victim.Of(bots[i].Node));
        }
    }

    static bool IsWithin(Node body, Vector3 center, float radius) => Vector3.Distance(body.Position, center) <= radius;

    static void Add(BaseEnemyBehavior? enemy, Vector3 center, float radius, List<Victim> found)
    {
        if (!enemy.IsAlive() || !enemy.Node.ActiveInTree || !IsWithin(enemy.Node, center, radius)) return;
        foreach (var known in found)
            if (known.Enemy == enemy) return;
        found.Add(Victim.Of(enemy));
    }

    static float DamageAt(Node body, in Hit hit, float radius) => hit.DamageAtRim is { } rim
        ? MathF.Max(LeastAtRim, hit.Damage + (rim - hit.Damage) * Calc.Clamp01(Vector3.Distance(body.Position, hit.Point) / radius))
        : hit.Damage;

    #region Who may hurt whom

    public static bool MayHurt(in Hit hit, Victim victim)
    {
        if (!victim.Exists) return false;
        var attacker = hit.Attacker.OrNull();
        if (victim.Enemy is { } enemy) return !enemy.IsDead && attacker != enemy.Node;
        // A barrel hurts whoever shot at it, nothing else does.
        if (victim.Player != null && IsPlayer(attacker)) return hit.Cause == DamageCause.Environment;
        if (attacker?.GetInParents<FakePvpBotBehaviour>() is { } bot) return FakePvpSettings.FriendlyFireEnabled && bot.Node != victim.Body;
        return victim.Player != null || IsPlayer(attacker) || hit.Cause == DamageCause.Environment || FakePvpSettings.EnemiesCanDamageBotsEnabled;
    }

    static bool IsPlayer(Node? node) => node.Exists() && node == CharacterBehaviour.Transform;

    #endregion

    #region Who can hit whom from where

    /// Of ordinary bullets, whoever fires them.
    public const float BulletRadius = .12f;
    /// Everybody aims from here to here, measured from the feet.
    public const float AimHeight = 1;

    static readonly LayerMask walls = LayerMask.Of(Layers.Ground, Layers.Obstacle),
        beforeMuzzle = LayerMask.Of(Layers.Player, Layers.Ground, Layers.Obstacle, Layers.Enemy, Layers.PhysicsProp);
    static readonly RayHit[] inTheWay = new RayHit[1];

    public static Vector3 AimPoint(Node body) => body.Position + Vector3.UnitY * AimHeight;

    /// Whether a bullet flies from one to the other, past every edge. It is so for both or for neither, so whoever is hit can hit back.
    /// Loose things don't count: bullets push them aside.
    public static bool HasWay(Node shooter, Node target) => HasWay(AimPoint(shooter), AimPoint(target));

    static bool HasWay(Vector3 from, Vector3 to) => Physics.SphereCastAll(from, to - from, Vector3.Distance(from, to), BulletRadius, walls, inTheWay) == 0;

    /// Where a bullet begins: at the muzzle, or at the body when either of them has something in its way.
    public static Vector3 StartOfShot(Node shooter, Vector3 muzzle, Vector3 aim)
    {
        var body = AimPoint(shooter);
        bool isMuzzleFree = HasWay(body, aim) && HasWay(muzzle, aim) && !Physics.Ray(body, muzzle - body, Vector3.Distance(body, muzzle), beforeMuzzle, out _);
        return isMuzzleFree ? muzzle : body;
    }

    #endregion
}
