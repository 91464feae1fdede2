using Magpie.Core;
using Magpie.Home;
using Magpie.Items;
using Magpie.Tutorial;

namespace Magpie.GameTests;

/// Auntie Jay explains the nest, one thing at an arrival.
public sealed class GuidedTests : HomeTest
{
    static TutorialManager Jay => TutorialManager.Instance!;
    static TutorialOverlay Overlay => Jay._overlay;

    /// With enough for whatever is to be explained.
    void ComeHomeTo(TutorialID lesson)
    {
        StartIn(1, successes: lesson == TutorialID.FirstRealRun ? 0 : 3);
        foreach (var id in Enum.GetValues<TutorialID>())
            if (id != lesson) TutorialSaveState.MarkCompleted(id);
        if (lesson == TutorialID.ItemUpgrade) CurrencyController.Add(CurrencyType.Coins, 1000);
        if (lesson == TutorialID.ItemUnlock) GlobalInventoryController.AddItem(Assets.Load<ItemShardItemData>("ScriptableData/Items/Shards/Shard Revolver")!, 10);
        if (lesson == TutorialID.CharacterUnlock) Saves.player.AddCollectedExperience(200);
        if (lesson == TutorialID.SeasonPass) Saves.seasonPass.AddPendingPoints(80);
        if (lesson == TutorialID.BlackMarket) Saves.blackMarket.Unlock();
        ComeHome();
    }

    static RectNode? Shown() => Scenes.Current.Find<PortableHand>()?.Target;

    [Theory]
    [InlineData(TutorialID.FirstRealRun, "Btn_Play")]
    [InlineData(TutorialID.ItemUpgrade, "Btn_Loadout", "Card_", "Btn_Upgrade", "Btn_Close", "Btn_Home")]
    [InlineData(TutorialID.ItemUnlock, "Btn_Loadout", "Card_", "Btn_Unlock")]
    [InlineData(TutorialID.CharacterUnlock, "Btn_Loadout", "Btn_Heroes", "Card_")]
    [InlineData(TutorialID.SeasonPass, "Btn_SeasonPass", "Tier_")]
    [InlineData(TutorialID.BlackMarket, "Btn_BlackMarket")]
    public void Whoever_presses_what_the_hand_shows_learns_it(TutorialID lesson, params string[] ids)
    {
        ComeHomeTo(lesson);
        foreach (string id in ids)
        {
            Assert.True(Loop.Until(() => Shown()?.Get<TutorialTarget>()?.TargetId.StartsWith(id) == true, atMost: 12), $"Nothing shows {id}");
            Loop.Play(.5f);
            TestPointer.Click(Shown()!);
        }
        Loop.Play(1);
        if (lesson == TutorialID.FirstRealRun) return;
        Assert.True(TutorialSaveState.IsCompleted(lesson));
        Assert.False(Jay.IsTutorialActive);
        Assert.False(Overlay._blockerImage.Node.Active);
    }

    [Fact]
    public void A_window_that_was_closed_early_gives_the_page_back()
    {
        ComeHomeTo(TutorialID.ItemUpgrade);
        foreach (string id in (string[])["Btn_Loadout", "Card_"])
        {
            Assert.True(Loop.Until(() => Shown()?.Get<TutorialTarget>()?.TargetId.StartsWith(id) == true, atMost: 12));
            Loop.Play(.5f);
            TestPointer.Click(Shown()!);
        }
        Assert.True(Loop.Until(() => Shown()?.Get<TutorialTarget>()?.TargetId == "Btn_Upgrade", atMost: 3));
        Window<LoadoutItemPopupUI>().Hide();
        Loop.Play(6);
        Assert.False(Jay.IsTutorialActive || Overlay._blockerImage.Node.Active || TutorialSaveState.IsCompleted(TutorialID.ItemUpgrade));
    }
}
