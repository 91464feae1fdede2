using Magpie.Items;

namespace Magpie.Services;

/// Not built yet: tells the makers how the game is played.
public static class Analytics
{
    public static void ItemUnlocked(IUnlockable item) { }
    public static void SpecialKeyFound() { }
    public static void SpecialChestOpened() { }
}
