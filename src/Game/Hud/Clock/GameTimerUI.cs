namespace Magpie.Hud;

/// Not built yet: the countdown of the run.
public sealed class GameTimerUI : Component;
