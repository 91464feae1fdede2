using Magpie.Core;
using Magpie.Player;

namespace Magpie.Hud;

/// Not built yet: the choice of a perk at a new level. Until then there is nothing to offer.
public sealed class PerkSelectionUI : Component
{
    public static PerkSelectionUI? Instance => null;

    public void Show(Action<PerkData?>? onSelected)
    {
        Pause.Release(PauseReason.LevelUp);
        onSelected?.Invoke(null);
    }

    public void Hide(SimpleCallback? onComplete) => onComplete?.Invoke();
}
