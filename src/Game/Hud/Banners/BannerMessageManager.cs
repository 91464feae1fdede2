namespace Magpie.Hud;

/// Not built yet: large messages across the screen, one after the other.
public sealed class BannerMessageManager : Component
{
    public static BannerMessageManager? Instance => null;
    public bool IsDisplaying => false;
    public int QueuedCount => 0;

    public void ShowBanner(string title, string subtitle, float holdDuration, Sprite? icon, Color? titleColor = null) { }
    public void YieldToBlockingPopup(string reason) { }
    public void ResumeQueueAfterBlockingPopup() { }
}
