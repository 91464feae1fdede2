using Magpie.Art;
using Magpie.Art.Kit;
using SkiaSharp;

namespace Magpie.Bake;

/// Pictures taken of models. Each bears the name of its model, so an item finds both by one name.
static class Photos
{
    /// From which side a kind of thing looks best, and how far it is tilted.
    static readonly Dictionary<string, (Vector3 Look, float Roll)> kinds = new()
    {
        ["weapon"] = (new(-1, -.32f, -.28f), -24), ["gadget"] = (new(-.45f, -.38f, -1), 8), ["loot"] = (new(-.45f, -.38f, -1), 0),
        ["chest"] = (new(-.45f, -.38f, -1), 0), ["search"] = (new(-.45f, -.38f, -1), 0),
    };

    public static Dictionary<string, SKBitmap> Take(int size) => Catalogue.Models.AsParallel()
        .Where(m => kinds.ContainsKey(Kind(m.Key)))
        .Select(m => (m.Key, Photo: SoftCamera.Photo(m.Value(), size, kinds[Kind(m.Key)].Look, kinds[Kind(m.Key)].Roll)))
        .ToDictionary(m => m.Key, m => m.Photo);

    static string Kind(string name) => name[..name.IndexOf('/')];
}
