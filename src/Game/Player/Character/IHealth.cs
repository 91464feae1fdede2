namespace Magpie.Player;

/// How somebody is doing: the bird, a raider, a rival.
public interface IHealth
{
    float CurrentHealth { get; }
    float MaxHealth { get; }
}
