namespace Magpie.Hud;

/// Not built yet: the panel that lists what is in the bag.
public sealed class AdvancedBagUI : Component
{
    public static AdvancedBagUI? Instance => null;
    public void TogglePanel() { }
    public void OpenPanel() { }
    public void ClosePanel() { }
}
