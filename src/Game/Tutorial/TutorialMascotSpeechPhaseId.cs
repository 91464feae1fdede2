namespace Magpie.Tutorial;

/// What Auntie Jay has to say. The numbers stand in assets.
public enum TutorialMascotSpeechPhaseId
{
    WelcomeMove = 0, LootAndEscape = 1, UseGrenade = 2, ExtractionReady = 3, JoinOtherPlayers = 4,
    UpgradeWeapon = 5, UnlockWeapon = 6, UnlockCharacter = 7, UnlockTrophyRoad = 8, UnlockBlackMarket = 9,
}
