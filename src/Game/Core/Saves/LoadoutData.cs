using Magpie.Items;
using Magpie.Player;

namespace Magpie.Core;

/// Whom the player flies with, and what is packed.
public sealed class LoadoutData
{
    SaveScriptable<CharacterData> _selectedCharacter;
    SaveScriptable<WeaponData>[] _weapons = new SaveScriptable<WeaponData>[2];
    SaveScriptable<GadgetData>[] _gadgets = new SaveScriptable<GadgetData>[2];

    public CharacterData? SelectedCharacter => _selectedCharacter.Value;
    /// By slot; an empty one gives none.
    public WeaponData?[] Weapons => [.. _weapons.GetValues()];
    public GadgetData?[] Gadgets => [.. _gadgets.GetValues()];

    /// Of the strongest packed weapon. Every raider's strength goes by it, many times in each frame.
    public int BestWeaponPower
    {
        get
        {
            int best = 0;
            foreach (var weapon in _weapons)
                if (weapon.Value is { } packed) best = Math.Max(best, packed.GetCurrentUpgrade().Power);
            return best;
        }
    }

    // Whoever changes the active loadout marks the collection record.
    public void SetSelectedCharacter(CharacterData? character) => _selectedCharacter = character;
    public void SetWeapons(WeaponData[] weapons) => _weapons = [.. weapons.GetSaves()];
    public void SetGadgets(GadgetData[] gadgets) => _gadgets = [.. gadgets.GetSaves()];

    public LoadoutData Clone() => new() { _selectedCharacter = _selectedCharacter, _weapons = [.. _weapons], _gadgets = [.. _gadgets] };
}
