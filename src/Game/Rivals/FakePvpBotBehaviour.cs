using Magpie.Enemies;

namespace Magpie.Rivals;

/// Not built yet: a rival bird. Until then the player is alone with the raiders.
public sealed class FakePvpBotBehaviour : Component
{
    public bool IsAlive => false;
    public string DisplayName => "";
    /// Where the ring below it belongs.
    public Node? TargetRingAnchor => null;
    public FakePvpBotVirtualLoot? VirtualLoot => null;
    public BotRunCombatProgress? RunProgress => null;

    public void RefreshMoveSpeedFromModifiers() { }
    public void RefreshMaxHealthFromModifiers(bool healDifference) { }
    public void RefreshVisionFromModifiers() { }

    public void ApplyHitFeedback(float damage, Vector3 hitPoint, Vector3 hitDirection, bool isCritical, bool isFinisher) { }
    public void NotifyAttackedByPlayer() { }
    public void NotifyAttackedByBot(FakePvpBotBehaviour attacker) { }
    public void NotifyAttackedByEnemy() { }
    public void NotifyEnemyKilled(BaseEnemyBehavior enemy) { }
    public void HandleDeath(bool killedByPlayer) { }
}

/// Not built yet: the rivals of a run.
public sealed class FakePvpBotDirector : Component
{
    public static FakePvpBotDirector? Instance => null;
    public static event Action? ActiveBotsChanged { add { } remove { } }
    public bool HasFinishedSpawning => false;
    public bool HadBotsThisRun => false;
    public bool IsMaintainingPresence => false;
    public IReadOnlyList<FakePvpBotBehaviour> ActiveBots => [];
}
