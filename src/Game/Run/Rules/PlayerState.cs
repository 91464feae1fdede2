namespace Magpie.Run;

/// What the player is going through, as the pace of a run sees it.
public enum PlayerState { Exploring = 0, Combat = 1, Extraction = 2, Critical = 3 }
