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

    [Template("interface/run damage")]
    static Node Damage() => Sample(() =>
    {
        UIController.ShowPage<UIGame>();
        Hurt(new(-3, 0, 3), 12);
        Hurt(new(3, 0, 3), 1234, critical: true);
        Hurt(new(3, 0, -3), 99999, critical: true, finisher: true);
        Hurt(new(-3, 0, -3), 40, player: true);

        static void Hurt(Vector3 at, float damage, bool critical = false, bool player = false, bool finisher = false)
        {
            var bird = new Node("Bird") { LocalPosition = at };
            bird.Add(new MeshView { Mesh = player ? "hero/Pica" : "raider/Crow" });
            Scenes.Current.Add(bird);
            CriticalHitFeedback.SpawnDamageText(bird, 2.5f, damage, critical, player, finisher);
        }
    });

    [Template("interface/run banner")]
    static Node Banner() => Sample(() =>
    {
        UIController.ShowPage<UIGame>();
        BannerMessageManager.Instance!.ShowBanner("Extraction available!", "All rivals eliminated — get to the chopper", 1, null);
        BannerMessageManager.Instance!.ShowBanner("New Boss Spawned!", "", 1, "sign/skull", new(.78039217f, .49019608f, 1));
        BannerMessageManager.Instance!.ShowBanner("The Northern Lighthouse Opened!", "GO TO THE CHOPPER OR LOSE YOUR LOOT!", 1, "loot/Coin");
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
