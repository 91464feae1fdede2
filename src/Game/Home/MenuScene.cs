using Magpie.Core;

namespace Magpie.Home;

/// The nest: what the player sees between two runs.
static class MenuScene
{
    public static void Build(Scene scene) => GameLoading.MarkAsReadyToHide();
}
