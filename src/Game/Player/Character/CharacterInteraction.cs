using Magpie.Items;

namespace Magpie.Player;

/// Picks up what the bird touches, and tells chests that it has come.
public sealed class CharacterInteraction : Component
{
    CharacterBehaviour _character = null!;

    protected override void OnCreate() => _character = Node.Get<CharacterBehaviour>()!;

    protected override void OnTouchEnter(Collider other)
    {
        if (other.Node.Tag == "Item") TryPick(other);
        else if (other.Node.Tag == "Chest") other.Node.Get<AbstractChestBehavior>()?.ChestApproached();
    }

    /// What could not be taken a moment ago may be taken now.
    protected override void OnTouchStay(Collider other)
    {
        if (other.Node.Tag == "Item") TryPick(other);
    }

    protected override void OnTouchExit(Collider other)
    {
        if (other.Node.Tag == "Chest") other.Node.Get<AbstractChestBehavior>()?.ChestLeft();
    }

    void TryPick(Collider other)
    {
        if (other.Node.Get<BaseDropBehavior>() is { IsPicked: false } drop && drop.IsPickable(_character)) drop.TryPick(_character);
    }
}
