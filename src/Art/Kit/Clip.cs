namespace Magpie.Art.Kit;

/// A named motion: Frame writes the pose for a phase from 0 to 1.
public sealed record Clip(string Name, float Seconds, bool Loops, Action<Pose, float> Frame)
{
    /// What the game is told, and after how many seconds.
    public (float At, string What)[] Events { get; init; } = [];
    /// The speed over the ground that its steps fit: to the right and ahead, in metres a second.
    public Vector2 Pace { get; init; }
}
