using Magpie.Items;

namespace Magpie.Player;

/// Not built yet: the gadgets that the bird carries in a run.
public sealed class PlayerGadgetController : Component
{
    public IReadOnlyList<ActiveGadget> Gadgets => [];
    public void RemoveGadget(GadgetData gadget) { }
}

/// Not built yet: a gadget in the bag.
public sealed class ActiveGadget
{
    public GadgetData? Data => null;
    public bool IsStartingItem => true;
}
