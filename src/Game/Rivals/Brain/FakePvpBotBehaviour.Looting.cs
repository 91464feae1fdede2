using Magpie.Items;
using Magpie.Run;

namespace Magpie.Rivals;

// What it picks up and opens.
public sealed partial class FakePvpBotBehaviour
{
    const float DropReach = 1.4f, LongReach = 3, ChestReach = 2, ShortestOpening = .1f;

    BaseDropBehavior? _dropTarget;
    AbstractChestBehavior? _targetChest;
    bool _isLootingChest;
    double _lootEndsAt;

    // A rival with an eye for glitter looks farther, and is bolder.
    float SearchRadius => _config.ChestSearchRadius * (.75f + .45f * _personality.LootFocus);
    float EnemyTooNear => 10 - 5 * _personality.LootFocus;
    bool IsInTheMood => Rng.Float() <= _personality.LootFocus;

    bool TryLootGroundDrop()
    {
        // It keeps to what it has begun.
        if (_isLootingChest || _dropTarget == null && !IsInTheMood || FindBestGroundDrop(SearchRadius) is not { } drop || !_director.Claims.TryClaim(this, drop))
        {
            ClearDropTarget();
            return false;
        }
        // What lies on a crate is taken from beside it.
        bool isThere = IsWithin(drop.Node, DropReach) || drop == _dropTarget && IsWithin(drop.Node, LongReach) && _movement.ReachedDestination(DropReach);
        if (_dropTarget != drop) ClearDropTarget();
        (_dropTarget, State) = (drop, BotState.LootGroundDrop);
        if (!isThere) return true;
        bool isCollected = VirtualLoot.TryCollectGroundDrop(drop);
        ClearDropTarget();
        State = BotState.Patrol;
        return isCollected;
    }

    /// Squared. What it is going for already comes first: on the way round a house now one thing is nearer and now another, and it would turn back each time.
    float WayTo(Component find, Component? begun) => find == begun ? 0 : Vector3.DistanceSquared(find.Node.Position, Node.Position);

    /// With a full bag it only wants weapons, which it throws away.
    BaseDropBehavior? FindBestGroundDrop(float range)
    {
        BaseDropBehavior? best = null;
        float nearest = range * range;
        bool isFull = VirtualLoot.IsFull;
        for (int i = 0; i < Drop.ActiveObjects.Count; i++)
        {
            var drop = Drop.ActiveObjects[i];
            if (!drop.Exists() || drop is not { IsPicked: false, DropData.item: { } item } || !drop.Node.ActiveInTree || isFull && item.ItemType != ItemType.Weapon) continue;
            float distance = WayTo(drop, _dropTarget);
            if (distance <= nearest && !_director.Claims.IsClaimedByOther(this, drop)) (best, nearest) = (drop, distance);
        }
        return best;
    }

    bool TryLootChest()
    {
        if (_isLootingChest && _targetChest.Exists()) return TryLoot(_targetChest);
        return IsInTheMood && FindLootableChest(SearchRadius) is { } chest && TryLoot(chest);
    }

    AbstractChestBehavior? FindLootableChest(float range)
    {
        if (FindEnemy(EnemyTooNear, _ => true) != null) return null;
        AbstractChestBehavior? best = null;
        float nearest = range * range;
        for (int i = 0; i < ActiveMap.Chests.Count; i++)
        {
            var chest = ActiveMap.Chests[i];
            if (!chest.Exists() || chest is not { HoldsLoot: true, SupportsBotLoot: true, Node.ActiveInTree: true }) continue;
            float distance = WayTo(chest, _targetChest);
            if (distance <= nearest && !_director.Claims.IsClaimedByOther(this, chest)) (best, nearest) = (chest, distance);
        }
        return best;
    }

    /// Goes there, opens it and keeps what is in it to itself. False when there is nothing to be had.
    bool TryLoot(AbstractChestBehavior chest)
    {
        if (chest != _targetChest) StopLooting();
        if (chest.Opened || !_director.Claims.TryClaim(this, chest))
        {
            StopLooting();
            return false;
        }
        (_targetChest, State) = (chest, BotState.LootChest);
        if (!IsWithin(chest.Node, ChestReach + .6f))
        {
            if (_isLootingChest) StopLooting();
            return true;
        }
        _movement.Stop();
        if (!_isLootingChest && !TryBeginLoot(chest)) return State == BotState.LootChest;
        if (Time.Now < _lootEndsAt) return true;
        _isLootingChest = false;
        chest.CompleteBotLootEmpty();
        VirtualLoot.TryAddLootOnEvent(chest.Node.Position);
        _director.Claims.Release(this, chest);
        _targetChest = null;
        if (chest == _assignedBossChest) ClearBossObjective();
        State = BotState.Patrol;
        return true;
    }

    bool TryBeginLoot(AbstractChestBehavior chest)
    {
        // Beside a chest that the player is opening it waits.
        if (chest is BossChestBehavior { IsPlayerOpeningInProgress: true }) return false;
        float duration = MathF.Max(ShortestOpening, Stats.ChestOpenSpeed.GetValue(chest.OpenDuration));
        if (!chest.TryBeginBotLoot(duration))
        {
            _director.Claims.Release(this, chest);
            (_targetChest, State) = (null, BotState.Patrol);
            return false;
        }
        (_isLootingChest, _lootEndsAt) = (true, Time.Now + duration);
        return true;
    }

    void StopLooting()
    {
        if (_isLootingChest) _targetChest.OrNull()?.CancelBotLoot();
        if (_targetChest != null) _director.Claims.Release(this, _targetChest);
        (_isLootingChest, _targetChest) = (false, null);
    }
}
