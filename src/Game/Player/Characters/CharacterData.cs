using Magpie.Items;

namespace Magpie.Player;

/// Not built yet: a hero that the player can fly with.
[Is("character")]
public sealed class CharacterData : ItemData
{
    public override ItemType ItemType => ItemType.Character;
}
