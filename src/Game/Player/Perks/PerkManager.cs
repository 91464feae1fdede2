namespace Magpie.Player;

/// Not built yet: the perks that the bird has in a run.
public sealed class PerkManager : Component
{
    public void AddPerk(PerkData? perk) { }
}
