namespace Magpie.Run;

/// The scene of a run. Each room builds its own part of it.
static class GameScene
{
    public static void Build(Scene scene)
    {
    }
}
