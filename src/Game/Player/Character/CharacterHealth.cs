using Magpie.Hud;
using Magpie.Rivals;

namespace Magpie.Player;

/// Not built yet: how much the bird can take. So far nothing hurts it, but it can be healed.
public sealed class CharacterHealth : Component, IHealth
{
    /// The share that is left, from 0 to 1.
    public static event Action<float>? OnHealthRatioChanged;

    internal static void ResetProgram() => OnHealthRatioChanged = null;

    // Set by the template.
    public HealthbarBehaviour? healthbarBehaviour { get; init; }

    public float MaxHealth { get; set; } = 100;
    public float CurrentHealth { get; set; } = 100;
    /// Without what perks add.
    public bool FullHealth => CurrentHealth == MaxHealth;
    public bool IsInvulnerable => false;
    public bool HasActiveEmergencyShield => false;

    public void Init(CharacterBehaviour character) => OnHealthRatioChanged?.Invoke(1);
    public void SetStats(CharacterStats stats) { }
    public void Reload(bool resetHealth) { }
    public void Unload() { }
    public void FollowUpdate() { }

    /// Whether the hit was taken. The cause is one of "enemy_pve", "boss", "fake_bot" and "environment".
    public bool TakeDamage(float damage, FakePvpBotBehaviour? attackerBot, string cause) => false;
    public void Heal(float amount, bool playEffect) => CurrentHealth = MathF.Min(CurrentHealth + amount, MaxHealth);
    public void Heal(int amount, bool playEffect) => Heal((float)amount, playEffect);
    public void MakeInvulnerable(float duration) { }
    public void ClearEmergencyShield(bool keepOncePerRunMark) { }
}
