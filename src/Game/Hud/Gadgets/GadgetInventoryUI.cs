using System.Diagnostics.CodeAnalysis;
using Magpie.Player;

namespace Magpie.Hud;

/// Not built yet: the buttons of the gadgets that the bird carries.
public sealed class GadgetInventoryUI : Component
{
    public bool TryFindSlot(Predicate<ActiveGadget>? match, [NotNullWhen(true)] out GadgetSlotUI? slot)
    {
        slot = null;
        return false;
    }
}

/// Not built yet: one gadget's button.
public sealed class GadgetSlotUI : Component
{
    public ActiveGadget? LinkedGadget { get; set; }
}
