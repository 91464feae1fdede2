using Magpie.Art.Kit;
using Magpie.Art.Models.Birds;

namespace Magpie.Art;

/// Every clip of the game with the models that play it. A clip gets poses for each of them, because a stout bird bends its wings otherwise than a thin one.
public static class ClipCatalogue
{
    static readonly string[] heroes = [.. Catalogue.Models.Keys.Where(m => m.StartsWith("hero/"))];

    public static readonly (Clip Clip, string[] Models)[] All =
    [
        .. HeroClips.All.Select(c => (c, heroes)),
    ];

    /// What a model carries in pictures of its clips, by the bone that holds it.
    public static (string Bone, string Thing)[] Carries(string model) => model switch
    {
        _ when model.StartsWith("hero/") => [("Weapon_R", "weapon/Pistol")],
        _ => [],
    };
}
