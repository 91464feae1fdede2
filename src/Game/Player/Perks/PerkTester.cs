namespace Magpie.Player;

/// Gives the bird perks from the start, one stack for each time it is named. For trying things out.
public sealed class PerkTester : Component
{
    public PerkData[] perks { get; init; } = [];

    protected override void OnStart()
    {
        var manager = CharacterBehaviour.GetBehaviour().OrNull()?.PerkManager;
        foreach (var perk in perks) manager?.AddPerk(perk);
    }
}
