namespace Magpie.Player;

/// Not built yet: how much the bird can take. So far nothing hurts it, but it can be healed.
public sealed class CharacterHealth : Component
{
    public float MaxHealth { get; set; } = 100;
    public float CurrentHealth { get; set; } = 100;

    public void Heal(float amount, bool playEffect) => CurrentHealth = MathF.Min(CurrentHealth + amount, MaxHealth);
}
