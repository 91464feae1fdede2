namespace Magpie.Hud;

public readonly record struct HealthBarLootGainPopupStyle(float OffsetAboveBagTag, float FloatDistance, float Duration, float FontSize, Color Color, float VerticalStackSpacing, int MaxStackedPopups, float MergeWindow);

/// Not built yet: what has just gone into the bag rises above the bird's bag tag.
public sealed class HealthBarLootGainPopup
{
    public void Init(Node healthBarRoot, HealthBarLootGainPopupStyle style, float bagTagOffsetY, float bagTagHeight, Font? font, Material? fontMaterial) { }
    public void TryShow(int valueDelta) { }
    public void SetActive(bool active) { }
}
