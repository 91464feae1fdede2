namespace Magpie.Player;

/// Levels and experience of one bird in one run: the player's or a rival's.
public sealed class RunCombatProgress
{
    readonly RunCombatProgressConfig _config;

    public RunCombatProgress(RunCombatProgressConfig? config)
    {
        _config = config ?? RunCombatProgressConfig.LoadOrCreateDefault();
        XpToNextLevel = _config.GetXpRequiredForLevel(Level);
    }

    /// Once after all that one call has changed.
    public event SimpleCallback? OnChanged;
    /// Once for each level.
    public event SimpleCallback? OnLevelUp;

    public int Level { get; set; } = 1;
    /// Within the level.
    public int CurrentXp { get; set; }
    public int XpToNextLevel { get; set; }
    public float Fill01 => XpToNextLevel <= 0 ? 0 : Calc.Clamp01((float)CurrentXp / XpToNextLevel);
    public int GetRewardForFakeBot() => _config.XpPerFakeBot;

    public void AddXp(int amount)
    {
        if (amount <= 0) return;
        CurrentXp += amount;
        // Listeners may change both.
        while (CurrentXp >= XpToNextLevel) RaiseLevel(CurrentXp - XpToNextLevel);
        OnChanged?.Invoke();
    }

    /// For rivals, who do not all begin small.
    public void GrantLevels(int targetLevel)
    {
        if (Level >= targetLevel) return;
        while (Level < targetLevel) RaiseLevel(0);
        OnChanged?.Invoke();
    }

    void RaiseLevel(int xp)
    {
        Level++;
        (CurrentXp, XpToNextLevel) = (xp, _config.GetXpRequiredForLevel(Level));
        OnLevelUp?.Invoke();
    }
}
