using Magpie.Items;

namespace Magpie.Player;

/// Not built yet: knows the chosen hero and how strong it makes the player. Until then nobody is told of an upgrade, and damage is the gun's alone.
public static class CharactersController
{
    public delegate void CharacterCallback(CharacterData character);

    public static event CharacterCallback? OnCharacterSelectedEvent, OnCharacterUpgradedEvent;

    public static CharacterData? SelectedCharacter { get; private set; }
    public static float BulletDamageMultiplier => 1;
    public static int CurrentGeneralPower => 0;

    internal static void Reset()
    {
        SelectedCharacter = null;
        OnCharacterSelectedEvent = OnCharacterUpgradedEvent = null;
    }

    public static void Init(ItemDatabase database) => SelectedCharacter = GlobalInventoryController.GetCurrentLoadout().SelectedCharacter;
    public static void SelectCharacter(CharacterData? character) => SelectedCharacter = character;
    public static CharacterData? GetCharacter(string id) => null;
    public static void OnCharacterUpgraded(CharacterData character) => OnCharacterUpgradedEvent?.Invoke(character);
}
