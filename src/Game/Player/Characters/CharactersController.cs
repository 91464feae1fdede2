namespace Magpie.Player;

/// Not built yet: knows the chosen hero and how strong it makes the player. Until then nobody is told of an upgrade, and damage is the gun's alone.
public static class CharactersController
{
    public static CharacterData? SelectedCharacter => null;
    public static float BulletDamageMultiplier => 1;
    public static void OnCharacterUpgraded(CharacterData character) { }
}
