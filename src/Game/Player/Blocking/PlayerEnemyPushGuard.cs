using Magpie.Run;

namespace Magpie.Player;

/// Stands on the player's bird: after each frame whoever it has pushed aside is back in its place.
[Order(1000)]
public sealed class PlayerEnemyPushGuard : Component
{
    CharacterBehaviour? _character;

    public static void EnsureOn(Node? target) => target.OrNull()?.Need<PlayerEnemyPushGuard>();

    protected override void OnCreate() => _character = Node.Get<CharacterBehaviour>();

    protected override void OnLateFrame()
    {
        if (_character is { IsActive: false } || PlayerMotorcycleRider.IsRiding) return;
        _character.OrNull()?.Movement.ApplyFootCrowdSettings();
        PlayerEnemyBodySlide.LateRestoreLocks();
    }
}
