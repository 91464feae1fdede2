using Magpie.Core;

namespace Magpie.Run;

/// Not built yet: the bird comes down from the sky.
public sealed class InsertionCinematicDirector : Component
{
    public static InsertionCinematicDirector? Instance => null;
    /// Before the player takes over.
    public static event SimpleCallback? OnPlayerLanded { add { } remove { } }
}
