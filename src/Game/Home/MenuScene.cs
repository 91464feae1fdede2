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
        HomePage.Build(canvas);
        TabBar.Build(canvas);

        var controller = new Node("Main Menu");
        controller.Add(new MainMenuController { pedestalBehavior = yard.Get<PedestalBehavior>()!, uiController = pages });
        controller.Add(new ParticlesController { particles = RunEffects.All() });
        scene.Add(controller);
        scene.Add(canvas);

        var music = scene.Add(new Node("Music"));
        music.Add(new SoundSource());
        music.Add(new MusicSource { activateAutomatically = true, audioSettingsSlot = MusicSettingsSlot.Menu });
    }
}
