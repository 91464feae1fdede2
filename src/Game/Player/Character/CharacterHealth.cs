using Magpie.Rivals;

namespace Magpie.Player;

/// Not built yet: how much the bird can take. So far nothing hurts it, but it can be healed.
public sealed class CharacterHealth : Component
{
    public float MaxHealth { get; set; } = 100;
    public float CurrentHealth { get; set; } = 100;

    /// Whether the hit was taken. The cause is one of "enemy_pve", "boss", "fake_bot" and "environment".
    public bool TakeDamage(float damage, FakePvpBotBehaviour? attackerBot, string cause) => false;
    public void Heal(float amount, bool playEffect) => CurrentHealth = MathF.Min(CurrentHealth + amount, MaxHealth);
}
