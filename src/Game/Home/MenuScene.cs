using Magpie.Core;

namespace Magpie.Home;

/// The nest: what the player sees between two runs.
static class MenuScene
{
    public static void Build(Scene scene)
    {
        var yard = ((Template)"home/yard").Build();
        scene.Add(yard);

        var canvas = new RectNode("Canvas");
        canvas.Add(new Canvas());
        var pages = canvas.Add(new UIController());
        // From the back to the front.
        var pageLayer = canvas.Child("Pages").Fill();
        var experience = HomePage.Counters(canvas);
        TabBar.Build(canvas);
        var matchmaking = MatchmakingTemplate.Build(canvas);
        var home = HomePage.Build(pageLayer, yard.Get<HomeDioramaController>()!, matchmaking);
        PopupTemplates.Build(canvas);

        var controller = new Node("Main Menu");
        controller.Add(new MainMenuController { pedestalBehavior = yard.Get<PedestalBehavior>()!, uiController = pages });
        controller.Add(new ParticlesController { particles = RunEffects.All() });
        controller.Add(new StartupSequenceDirector
        {
            _homeCanvasGroup = home.Node.Add(new CanvasGroup()),
            _extractionView = home.Node.GetInChildren<HomeExtractionView>()!,
            _blackMarketView = home.Node.Add(new HomeBlackMarketView()),
            _seasonPassRewardView = home.Node.Add(new SeasonPassRewardView()),
            _experienceUI = experience,
        });
        scene.Add(controller);
        scene.Add(canvas);

        var music = scene.Add(new Node("Music"));
        music.Add(new SoundSource());
        music.Add(new MusicSource { activateAutomatically = true, audioSettingsSlot = MusicSettingsSlot.Menu });
    }
}
