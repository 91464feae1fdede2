using Magpie.Services;

namespace Magpie.Core;

/// The first scene: the loading picture, behind which everything else comes up.
static class StartScene
{
    public static void Build(Scene scene)
    {
        scene.Add(new Node("Initializer")).Add(new Initializer { initSettings = Assets.Load<ProjectInitSettings>("StartUp/ProjectInitSettings")! });
        scene.Add(new Node("Analytics")).Add(new ProductAnalyticsInit());
        scene.Add(((Template)"interface/loading screen").Build());
    }
}
