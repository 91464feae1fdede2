using Magpie.Items;

namespace Magpie.Hud;

/// Not built yet: short notes about precious finds.
public sealed class NotificationManager : Component
{
    public static NotificationManager? Instance => null;
    public void Show(ItemData item, float duration) { }
}
