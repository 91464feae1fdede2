using Magpie.Core;
using Magpie.Items;

namespace Magpie.Run;

/// What the whole game is made of and begins with.
public sealed class GameSettings : Asset
{
    readonly LoadoutData startingLoadout = new();
    readonly SDictionary<ItemData, int> startingCollection = [];

    public LoadoutData StartingLoadout => startingLoadout;
    /// Beside the loadout.
    public SDictionary<ItemData, int> StartingCollection => startingCollection;

    public static GameSettings? GetSettings() => Assets.Load<GameSettings>("ScriptableData/Game Settings");
}
