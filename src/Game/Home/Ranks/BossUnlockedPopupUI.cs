namespace Magpie.Home;

/// Announces the boss that waits in the next run.
public sealed class BossUnlockedPopupUI : ActionPopupUI
{
    public required Image _iconImage { get; init; }

    public override void Show(Action? onClosed = null) => Show(null, onClosed);

    public void Show(Sprite? boss, Action? onClosed)
    {
        _iconImage.Sprite = boss;
        _iconImage.Enabled = boss != null;
        base.Show(onClosed);
        Cheer();
    }
}
