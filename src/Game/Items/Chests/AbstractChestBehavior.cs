using Magpie.Core;
using Magpie.Run;

namespace Magpie.Items;

/// A chest of a map: whoever comes near opens it, and its loot flies out. Rival birds empty it by steps of their own:
/// they begin, wait, and either tell that it is empty now or give up.
public abstract class AbstractChestBehavior : Component
{
    protected static readonly Key IdleHash = "Idle", ShakeHash = "Shake", OpenHash = "Open";

    // Set by the template.
    public Animator? animatorRef { get; set; }
    /// Glitters until the chest is open.
    public Node? particle { get; set; }
    /// Comes out with the loot.
    public ParticleEffect? openEffect { get; init; }
    public DropTableData? dropTable { get; set; }
    /// The ring on which the loot lands.
    public float dropScatterMinRadius { get; init; } = 1.8f;
    public float dropScatterMaxRadius { get; init; } = 2.6f;

    /// After it has thrown its loot.
    public static event Action<AbstractChestBehavior>? OnChestOpenedEvent;

    /// By the player or by a rival, for the rest of the run.
    public bool Opened { get; protected set; }
    /// It can be seen, and nobody has opened it.
    public virtual bool HoldsLoot => !Opened;
    protected bool IsRewarded { get; set; }

    public virtual float OpenDuration => 0;
    public virtual bool SupportsBotLoot => false;

    /// When its map comes up.
    public virtual void Init()
    {
        Opened = false;
        if (particle.Exists()) particle.Active = true;
        ChangeAnimatorState(IdleHash);
    }

    public abstract void ChestApproached();
    public abstract void ChestLeft();

    public virtual bool TryBeginBotLoot(float duration) => false;
    public virtual void CancelBotLoot() { }
    public virtual void CompleteBotLootEmpty() { }

    protected virtual void DropResources()
    {
        var items = RunLootDirector.GenerateLoot(dropTable!, Node.Position, ignoreNothingChance: false);
        Drop.Scatter(items, Node.Position, dropScatterMinRadius, dropScatterMaxRadius, IsRewarded);
        NotifyChestOpened();
    }

    public void NotifyChestOpened() => OnChestOpenedEvent?.Invoke(this);

    public void ChangeAnimatorState(Key trigger)
    {
        if (animatorRef.OrNull() is not { } animator) return;
        animator.ResetTrigger(IdleHash);
        animator.ResetTrigger(ShakeHash);
        animator.ResetTrigger(OpenHash);
        animator.Trigger(trigger);
    }

    /// The lid needs a moment before anything can fly out.
    protected void BurstOpen(SimpleCallback? then = null)
    {
        ChangeAnimatorState(OpenHash);
        Tween.DelayedCall(.3f, () =>
        {
            if (!this.Exists()) return;
            // The bird died under the lid: it falls shut again.
            if (!LevelController.IsGameplayActive)
            {
                Opened = false;
                ChangeAnimatorState(IdleHash);
                return;
            }
            openEffect?.Play();
            DropResources();
            if (particle.Exists()) particle.Active = false;
            then?.Invoke();
        });
    }
}
