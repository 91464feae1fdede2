using Magpie.Items;
using Magpie.Progression;

namespace Magpie.Home;

/// A reward with its picture and amount. What is rare shines.
public sealed class RewardIconUI : Component
{
    public required Image _image { get; init; }
    public required Label _text { get; init; }
    public Image? _glowImage { get; init; }
    public Image? _raysImage { get; init; }

    public RewardData? Reward { get; private set; }

    public void SetData(RewardData reward)
    {
        Reward = reward;
        _image.Sprite = reward.GetIcon();
        _text.Text = reward.GetAmountText();
        ApplyRarityVisuals(reward.GetRarity(), reward.IsHit);
    }

    public void ApplyRarityVisuals(RarityData? rarity, bool isHit)
    {
        Light(_glowImage, rarity is { HasGlow: true }, rarity);
        Light(_raysImage, rarity != null && (isHit || rarity.HasGlow), rarity);
    }

    public void DisableVfx() => ApplyRarityVisuals(null, false);

    static void Light(Image? image, bool shines, RarityData? rarity)
    {
        if (image == null) return;
        image.Node.Active = shines;
        if (shines) image.Color = rarity!.MainColor;
    }
}
