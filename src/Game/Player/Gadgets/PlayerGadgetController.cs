using Magpie.Items;

namespace Magpie.Player;

/// Not built yet: the gadgets that the bird carries in a run. So far it only keeps them.
public sealed class PlayerGadgetController : Component
{
    public const int MAX_GADGET_SLOTS = 2;

    readonly List<ActiveGadget> _gadgets = [];

    public IReadOnlyList<ActiveGadget> GetAll() => _gadgets;
    public bool HasGadget(GadgetData gadget) => _gadgets.Exists(g => g.Data == gadget);
    public void RemoveGadget(GadgetData gadget) => _gadgets.RemoveAll(g => g.Data == gadget);

    public bool TryAddGadget(GadgetData gadget, bool isStartingItem)
    {
        if (_gadgets.Count >= MAX_GADGET_SLOTS || HasGadget(gadget)) return false;
        _gadgets.Add(new(gadget, isStartingItem));
        return true;
    }
}

/// Not built yet: a gadget in the wings.
public sealed class ActiveGadget(GadgetData data, bool isStartingItem)
{
    public GadgetData Data => data;
    public bool IsStartingItem => isStartingItem;
}
