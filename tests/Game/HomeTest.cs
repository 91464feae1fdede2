using Magpie.Core;
using Magpie.Home;
using Magpie.Tutorial;

namespace Magpie.GameTests;

/// The nest as a player finds it between two runs.
public abstract class HomeTest : ItemsTest
{
    protected static SaveLoadManager Saves => SaveLoadManager.Instance!;
    protected static HomeTabUI Page => Scenes.Current.Find<HomeTabUI>()!;
    protected static bool IsUnlocked => Page.Node.Get<CanvasGroup>()!.Interactable && MainTabBar.Instance!.GetTabButton(MainTab.Home)!.Node.Get<Button>()!.Interactable;
    protected static T Window<T>() where T : class, IPopupWindow => PopupManager.Instance!.Get<T>()!;

    /// A player who has been told everything but what follows the first real run.
    protected void StartWithPractice(int world = 1, int successes = 3)
    {
        StartIn(world, successes);
        foreach (var id in Enum.GetValues<TutorialID>())
            if (id is not (TutorialID.FirstWin or TutorialID.FirstLoss)) TutorialSaveState.MarkCompleted(id);
    }

    protected static void ComeHome()
    {
        Scenes.Load("Menu");
        Loop.Frame(.01f);
        Loop.Frame(.01f);
    }

    protected static void Click(Button button) => TestPointer.Click(button.Node);

    /// Scrolls to it first, and is in a hurry.
    protected static void ClickTwice(Node thing)
    {
        thing.GetInParents<ScrollView>()?.Reveal((RectNode)thing);
        Loop.Play(.6f);
        TestPointer.Click(thing);
        TestPointer.Click(thing);
    }

    /// Waits until the window is there, and presses its button.
    protected static void Answer(ActionPopupUI window)
    {
        Assert.True(Loop.Until(() => window.IsOpened, atMost: 10), $"{window.GetType().Name} does not open");
        Loop.Play(1);
        Click(window._actionButton);
        Assert.True(Loop.Until(() => !window.Node.Active, atMost: 1));
    }
}
