namespace Magpie.Hud;

/// One announcement. Without a colour its title is green.
public readonly record struct BannerMessageData(string Title, string Subtitle, float HoldDuration, Sprite? Icon, Color? TitleColor);
