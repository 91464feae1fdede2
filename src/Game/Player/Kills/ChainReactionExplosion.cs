using Magpie.Core;
using Magpie.Enemies;
using Magpie.Rivals;
using Magpie.Run;

namespace Magpie.Player;

/// Each kill explodes and hurts whoever stands around, with the perk for it. Kills by the explosion itself do not explode again.
public static class ChainReactionExplosion
{
    /// The effects are made for this radius.
    const float ReferenceRadius = 3.5f;
    const float SmallestRadius = .1f;
    /// How hard crates are pushed for each point of damage.
    const float PushPerDamage = .08f, WeakestPush = 8, StrongestPush = 18;

    static readonly Key ExplosionParticleHash = "Bomber Explosion", ExplosionDecalParticleHash = "Bomber Explosion Decal";
    static readonly Template radiusPulse = "effect/chain reaction pulse";

    static bool _isResolving;

    /// What killed only goes into the log: the explosion has a damage of its own.
    public static void TryTriggerFromPlayerKill(Vector3 center, float killingBlowDamage, CharacterBehaviour? player)
    {
        if (_isResolving)
        {
            Write("Skip: already resolving (no chain-on-chain).");
            return;
        }
        if (!player.Exists())
        {
            Write("Skip: player is null.");
            return;
        }
        var perk = player.Modifiers;
        if (!perk.HasChainReaction) RecoverFromOwnedPerk(player);
        if (!perk.HasChainReaction)
        {
            Write("Skip: Chain Reaction not active on player modifiers/perks.");
            return;
        }
        float damage = perk.ChainReactionDamage, radius = MathF.Max(SmallestRadius, perk.ChainReactionRadius);
        float effectScale = radius / ReferenceRadius * MathF.Max(SmallestRadius, perk.ChainReactionVfxScale);
        Write($"Trigger at {center}, radius={radius:0.##}, flatDmg={damage:0.##} (killBlow={killingBlowDamage:0.##} ignored), vfxScale={effectScale:0.##}");

        _isResolving = true;
        try
        {
            Show(center, radius, effectScale);
            PhysicsPropCombat.ApplyExplosion(center, radius, Math.Clamp(damage * PushPerDamage, WeakestPush, StrongestPush));
            int enemies = HitEnemies(center, radius, damage, player), bots = HitBots(center, radius, damage);
            Write($"Hit enemies={enemies}, fakeBots={bots}");
        }
        finally
        {
            _isResolving = false;
        }
    }

    static void RecoverFromOwnedPerk(CharacterBehaviour player)
    {
        foreach (var owned in player.PerkManager.ActivePerks)
        {
            if (owned.Data.Effect is not ChainReactionPerkEffect effect) continue;
            for (int i = 0; i < owned.Stacks; i++) effect.Apply(player);
            if (player.Modifiers.HasChainReaction) Write($"Recovered Chain Reaction from owned perk stacks={owned.Stacks}.");
            return;
        }
    }

    static void Show(Vector3 center, float radius, float effectScale)
    {
        ParticlesController.PlayParticle(ExplosionParticleHash)?.SetPosition(center).SetScale(new(effectScale));
        ParticlesController.PlayParticle(ExplosionDecalParticleHash)?.SetPosition(center).SetRotation(Quat.Angles(-90, 0, 0)).SetScale(new(effectScale));
        var pulse = radiusPulse.Spawn(center);
        pulse.LocalScale = new(radius);
        pulse.Get<ParticleEffect>()!.Play();
        AudioController.AudioClips?.explode.Play(center);
    }

    /// Each one once, whoever of them dies meanwhile.
    static int HitEnemies(Vector3 center, float radius, float damage, CharacterBehaviour player)
    {
        var targets = Blast.EnemiesWithin(center, radius, alsoUnlisted: true);
        foreach (var enemy in targets)
        {
            if (!enemy.IsAlive()) continue;
            Write($"Damage enemy '{enemy.Node.Name}' for {damage:0.##} (dist={Vector3.Distance(center, enemy.Node.Position):0.##})");
            enemy.TakeDamage(damage, center, Blast.Away(center, enemy.Node.Position), true, player.Node, false, false);
        }
        return targets.Count;
    }

    /// Also while rivals cannot be shot.
    static int HitBots(Vector3 center, float radius, float damage)
    {
        if (FakePvpBotDirector.Instance.OrNull() is not { } director) return 0;
        int hits = 0;
        foreach (var bot in director.ActiveBots.ToArray())
        {
            if (!bot.Exists()) continue;
            float distance = Vector3.Distance(center, bot.Node.Position);
            if (distance > radius || bot.Node.GetInParents<IFakePvpDamageable>() is not { } target) continue;
            Write($"Damage bot '{bot.Node.Name}' for {damage:0.##} (dist={distance:0.##})");
            if (target.TakeDamage(damage, center, Blast.Away(center, bot.Node.Position), true, null, false, false)) hits++;
        }
        return hits;
    }

    static void Write(string text) => Log.Info("[ChainReaction] " + text);
}
