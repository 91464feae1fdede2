using System.Numerics;
using Magpie.Core;
using Magpie.Enemies;
using Magpie.Hud;
using Magpie.Items;
using Magpie.Player;
using Magpie.Progression;
using Magpie.Run;

namespace Magpie.GameTests;

/// Bosses in the harbour town, run after run.
public sealed class HarbourBossTests : ItemsTest
{
    static BaseBossBehaviour? Boss => Scenes.Current.Find<BaseBossBehaviour>();
    static PlayerSave Save => SaveLoadManager.Instance!.player;

    static void Land()
    {
        Scenes.Load("Game");
        Loop.Play(.1f);
        Assert.True(Loop.Until(() => GameController.IsGameActive, atMost: 6), "The bird has not landed");
    }

    static void SetClock(float secondsLeft) => Scenes.Current.Find<LevelTimerController>()!.ReviveTimer(secondsLeft - LevelTimerController.RemainingTime);

    [Theory]
    [InlineData(0, false)]
    [InlineData(1, false)]
    [InlineData(2, true)]
    public void The_boss_comes_after_half_a_minute(int successes, bool comes)
    {
        StartIn(1, successes);
        Land();
        SetClock(150.5f);
        Assert.True(Boss is not { IsSpawning: false });
        Loop.Play(1.8f);
        Assert.Equal(comes, Boss is { IsSpawning: false });
        if (!comes) return;

        var boss = Boss!;
        Assert.True(BannerMessageManager.Instance!.IsDisplaying);
        var chest = Scenes.Current.All<BossChestBehavior>().Single();
        Hits.Deal(new Hit(100000) { Point = boss.Node.Position, Attacker = CharacterBehaviour.Transform }, boss.Node);
        Loop.Play(4);
        Assert.True(chest.IsRevealed && Vector3.Distance(chest.Node.Position, boss.Node.Position) < 4);
    }

    /// Announced by the second success and by the fourth, met in the run after, as often as it is lost.
    [Fact]
    public void Ranks_announce_bosses()
    {
        StartIn(1, 0);
        Win();
        Assert.False(Save.PendingForcedBossRun);
        Win();
        Assert.True(Save.PendingForcedBossRun);
        Home();
        Meet("Baron Condor");
        GameController.ForfeitFailedRun();
        Assert.True(Save.PendingForcedBossRun);
        Meet("Baron Condor");
        Win();
        Assert.False(Save.PendingForcedBossRun);
        Home();
        Win();
        Assert.True(Save.PendingForcedBossRun);
        Home();
        var patrol = Meet("Madame Marabou").PatrollingPoints;
        Assert.Equal(3, patrol.Length);
        Assert.Equal([Boss], Scenes.Current.All<BossChestBehavior>().Single().requiredEnemies);
        Win();
        Assert.False(Save.PendingForcedBossRun);
        Home();
        // From now on they take turns.
        string first = Meet().Node.Name;
        WorldSaveController.IncrementRunIndex();
        Assert.NotEqual(first, Meet().Node.Name);

        static void Win()
        {
            WorldSaveController.IncrementRunIndex();
            RankProgression.RegisterSuccessfulRun();
        }

        static void Home()
        {
            if (RankProgression.HasPendingBossUnlockPopup) RankProgression.AcknowledgeBossUnlockPopup();
            if (RankProgression.HasPendingPopup) RankProgression.AcknowledgePopup();
        }

        static BaseBossBehaviour Meet(string? expected = null)
        {
            Land();
            if (expected != null) Assert.Equal(expected, Boss!.Node.Name);
            return Boss!;
        }
    }
}
