using Magpie.Items;

namespace Magpie.Player;

/// A weapon that somebody carries in a run, with its shots. When they run out it is too hot to fire for a while.
public sealed class AcquiredWeapon(WeaponData data, int level, bool isStartingItem)
{
    /// Keeps a lock-out from lasting more than a hundred times its length.
    const float SlowestCooling = .01f;

    float _timeSinceLastShot, _activeOverheatDuration;

    /// Shots left and the most there are.
    public event Action<float, int>? OnShotsChanged;
    /// The share and the seconds that are left.
    public event Action<float, float>? OnOverheatTimerChanged;
    public event Action<bool>? OnOverheatStateChanged;
    public event Action<AcquiredWeapon>? OnOverheatTriggered;

    public WeaponData Data => data;
    public int Level => level;
    /// It was in the loadout.
    public bool IsStartingItem => isStartingItem;
    /// With a fraction while they come back.
    public float CurrentShots { get; private set; } = data.GetUpgrade(level).MaxShots;
    public bool IsOverheated { get; private set; }
    public float OverheatTimer { get; private set; }

    WeaponUpgrade Upgrade => data.GetUpgrade(level);

    public void ConsumeShot(float coolingSpeedMultiplier)
    {
        if (IsOverheated) return;
        _timeSinceLastShot = 0;
        if (--CurrentShots <= 0)
        {
            CurrentShots = 0;
            TriggerOverheat(coolingSpeedMultiplier);
        }
        OnShotsChanged?.Invoke(CurrentShots, Upgrade.MaxShots);
    }

    void TriggerOverheat(float coolingSpeedMultiplier)
    {
        IsOverheated = true;
        OverheatTimer = _activeOverheatDuration = Upgrade.OverheatPenaltyDuration / MathF.Max(SlowestCooling, coolingSpeedMultiplier);
        OnOverheatStateChanged?.Invoke(true);
        OnOverheatTriggered?.Invoke(this);
        OnOverheatTimerChanged?.Invoke(1, OverheatTimer);
    }

    /// Once per frame, also while another weapon is in use.
    public void UpdateCooldown(float deltaTime)
    {
        if (IsOverheated) CoolDown(deltaTime);
        else if (CurrentShots < Upgrade.MaxShots) Refill(deltaTime);
    }

    void CoolDown(float deltaTime)
    {
        OverheatTimer -= deltaTime;
        OnOverheatTimerChanged?.Invoke(OverheatTimer / MathF.Max(.01f, _activeOverheatDuration), OverheatTimer);
        if (OverheatTimer > 0) return;
        IsOverheated = false;
        _activeOverheatDuration = 0;
        CurrentShots = Upgrade.MaxShots;
        OnOverheatStateChanged?.Invoke(false);
        OnShotsChanged?.Invoke(CurrentShots, Upgrade.MaxShots);
        OnOverheatTimerChanged?.Invoke(0, 0);
    }

    void Refill(float deltaTime)
    {
        _timeSinceLastShot += deltaTime;
        if (_timeSinceLastShot < Upgrade.RecoveryDelay) return;
        CurrentShots = MathF.Min(Upgrade.MaxShots, CurrentShots + Upgrade.RecoveryRate * deltaTime);
        OnShotsChanged?.Invoke(CurrentShots, Upgrade.MaxShots);
    }
}
