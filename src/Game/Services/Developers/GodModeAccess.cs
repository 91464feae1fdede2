namespace Magpie.Services;

/// Whether this is a build for people who work on the game: they skip tutorials and may grant themselves everything.
public static class GodModeAccess
{
    static bool? _sessionOverride;

    public static bool IsEnabled => _sessionOverride ?? Assets.Load<GodMode>("GodMode")?.text.TrimStart().StartsWith('1') == true;

    internal static void Reset() => _sessionOverride = null;
}

/// The switch in a build's content. "1" turns it on.
[Is("god mode")]
public sealed class GodMode : Asset
{
    public string text { get; init; } = "";
}
