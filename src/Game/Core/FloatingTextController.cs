namespace Magpie.Core;

/// Not built yet: words that rise and fade over the world.
public static class FloatingTextController
{
    public static void SpawnFloatingText(string name, string text, Vector3 position) { }
}
