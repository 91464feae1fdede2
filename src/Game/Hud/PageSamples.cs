using Magpie.Core;

namespace Magpie.Hud;

/// The pages of a run without the run, to see that everything fits: `look interface/run`.
sealed class PageSamples : Component
{
    public required Action Show { get; init; }

    protected override void OnStart()
    {
        var controller = Node.Get<UIController>()!;
        controller.Init();
        controller.InitPages();
        Show();
    }

    [Template("interface/run")]
    static Node Run() => Sample(() =>
    {
        UIController.ShowPage<UIGame>();
        UIController.GetPage<UIGame>()!.UpdateCoinsText(1234567);
    });

    [Template("interface/run paused")]
    static Node Paused() => Sample(() =>
    {
        UIController.ShowPage<UIGame>();
        UIController.GetPage<UIGame>()!.PauseButton.Click();
    });

    static Node Sample(Action show)
    {
        var canvas = new RectNode("Canvas");
        canvas.Add(new Canvas());
        canvas.Add(new UIController());
        HudWidgets.Build(canvas);
        canvas.Add(new PageSamples { Show = show });
        return canvas;
    }
}
