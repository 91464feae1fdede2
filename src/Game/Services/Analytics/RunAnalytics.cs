using Magpie.Enemies;
using Magpie.Items;
using Magpie.Run;

namespace Magpie.Services;

/// Not built yet: tells the makers what happened in a run.
public static class RunAnalytics
{
    public static bool Active => false;
    public static bool BossKilled { get => false; set { } }
    public static bool BossPresent { get => false; set { } }

    public static void Reset() { }
    public static void Begin(int attempt) { }
    public static void CaptureBag(RunInventoryController bag, bool extracted) { }
    public static void End(ExtractionResult? result) { }
    public static void AddContext(Dictionary<string, object?> fields) { }
    public static void Signal(string signal, ExtractionZoneBehaviour? target) { }
    public static void Arrive() { }
    public static void Down(string cause) { }
    public static void Revived() { }
    public static void BossHit() { }
    public static void NotifyBossSpawned(BaseBossBehaviour boss) { }
    public static void NotifyBossDied(BaseBossBehaviour boss) { }
    public static void Chest(string type) { }
    public static void NotifyBossChestOpenedBy(string opener) { }
    public static void NotifyMotoRideStarted() { }
    public static void NotifyMotoRideEnded(float seconds) { }
    public static void NotifyMotoForcedSpawnUsed() { }
    public static void NotifyMotoKill() { }
    public static void NotifyMotoDamageToBoss(float damage) { }
    public static void NotifyDeathWhileRiding() { }
}
