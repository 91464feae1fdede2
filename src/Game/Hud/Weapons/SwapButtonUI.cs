using Magpie.Core;

namespace Magpie.Hud;

/// Lies over a weapon's slot while the bird could have another weapon from the ground in its place.
public sealed class SwapButtonUI : Component
{
    const float HiddenScale = .5f, GrowTime = .3f, FadeTime = .2f;

    // Set by the template.
    public required CanvasGroup swapOverlayGroup { get; init; }
    public required Button swapButton { get; init; }
    public required Image swapItemIcon { get; init; }
    public required Image swapArrowImage { get; init; }
    public required Sprite arrowUpSprite { get; init; }
    public required Sprite arrowDownSprite { get; init; }
    public Color betterColor { get; init; } = Color.Green;
    public Color worseColor { get; init; } = Color.Red;
    /// Only on the slot of the weapon in the wings, which the key swaps.
    public required KeySign KeySign { get; init; }

    SimpleCallback? _onSwapConfirmed;

    protected override void OnCreate() => swapButton.Clicked += Confirm;

    void Confirm()
    {
        AudioController.AudioClips?.buttonSound.Play();
        _onSwapConfirmed?.Invoke();
    }

    /// The comparison is above 0 for a rarer weapon and below for a commoner one.
    public void SetSwapState(bool show, Sprite? icon, int comparison, SimpleCallback? onConfirm)
    {
        var overlay = swapOverlayGroup.Node;
        Motion.Kill(swapOverlayGroup);
        Motion.Kill(overlay);
        if (!show || icon == null)
        {
            _onSwapConfirmed = null;
            if (overlay.Active) swapOverlayGroup.FadeTo(0, FadeTime).BindTo(this).OnDone(() => overlay.Active = false);
            return;
        }
        _onSwapConfirmed = onConfirm;
        swapItemIcon.Sprite = icon;
        swapArrowImage.Node.Active = comparison != 0;
        (swapArrowImage.Sprite, swapArrowImage.Color) = comparison > 0 ? (arrowUpSprite, betterColor) : (arrowDownSprite, worseColor);
        overlay.Active = true;
        overlay.LocalScale = new(HiddenScale);
        overlay.ScaleTo(1, GrowTime).Ease(Ease.Type.BackOut).BindTo(this);
        swapOverlayGroup.FadeTo(1, FadeTime).BindTo(this);
    }
}
