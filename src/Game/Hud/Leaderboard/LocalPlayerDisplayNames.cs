namespace Magpie.Hud;

/// How the player is written among the names of others.
public static class LocalPlayerDisplayNames
{
    public static readonly Color NameColor = new(.45f, .82f, 1);
}
