namespace Magpie.Services;

/// Whether this is a build for people who work on the game: they skip tutorials and may grant themselves everything.
public static class GodModeAccess
{
    static bool? _sessionOverride;

    public static bool IsEnabled => _sessionOverride ?? Assets.LoadIfThere<GodMode>("GodMode")?.text.TrimStart().StartsWith('1') == true;
}

/// Turns it on with a text that begins with 1. Released games don't have it.
[Is("god mode")]
public sealed class GodMode : Asset
{
    public string text { get; init; } = "";
}
