namespace Magpie.Home;

/// Not built yet: the settings. Until then they never open.
public sealed class SettingsPopupUI : Component
{
    public bool IsOpened => false;
    /// Holds the rows.
    public RectNode Content => Rect;
    public void OnCloseButtonClicked() { }
}

/// Not built yet: one button of the settings.
public abstract class SettingsButtonBase : Component
{
    public virtual void Select() { }
    public virtual void Deselect() { }
    public abstract void OnClick();
}

/// Not built yet: a row of buttons in the settings.
public sealed class SettingsElementsGroup : Component;
