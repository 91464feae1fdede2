using Magpie.Run;

namespace Magpie.Home;

/// Presents the next world and what can be found there.
public sealed class WorldUnlockedPopupUI : ActionPopupUI
{
    const float PictureDelay = .1f, PictureTime = .4f, FirstItemDelay = .2f, ItemDelay = .08f, ItemTime = .3f;

    // Set by the template.
    public required Label _titleText { get; init; }
    public required Image _areaImage { get; init; }
    public required RectNode _areaImageContainer { get; init; }
    public required RectNode _itemsContainer { get; init; }
    public required Template _itemPrefab { get; init; }

    public void Show(WorldData nextWorld, Action? onClosed)
    {
        _titleText.Text = nextWorld.displayName + " Unlocked!";
        _areaImage.Sprite = nextWorld.previewSprite;
        ShowItems(nextWorld);
        base.Show(onClosed);
        _areaImageContainer.LocalScale = default;
        _areaImageContainer.ScaleTo(1, PictureTime).Delay(PictureDelay).Ease(Ease.Type.BackOut).RealTime().BindTo(this);
        Cheer();
    }

    void ShowItems(WorldData world)
    {
        foreach (var old in _itemsContainer.Children) old.Destroy();
        for (int i = 0; i < world.PreviewItems.Count; i++)
        {
            var icon = _itemPrefab.Spawn(parent: _itemsContainer);
            icon.Get<RewardIconUI>()!.SetData(world.PreviewItems[i]);
            icon.LocalScale = default;
            icon.ScaleTo(1, ItemTime).Delay(FirstItemDelay + ItemDelay * i).Ease(Ease.Type.BackOut).RealTime().BindTo(icon);
        }
    }
}
