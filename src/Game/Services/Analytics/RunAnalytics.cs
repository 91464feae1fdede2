using Magpie.Run;

namespace Magpie.Services;

/// Not built yet: tells the makers what happened in a run.
public static class RunAnalytics
{
    public static bool Active => false;
    public static void AddContext(Dictionary<string, object?> fields) { }
    public static void Signal(string signal, ExtractionZoneBehaviour? target) { }
    public static void Chest(string type) { }
    public static void NotifyBossChestOpenedBy(string opener) { }
}
