namespace Magpie.Core;

/// Not built yet: the loading screen, its tasks and the way from the first scene into the next.
public static class GameLoading
{
    public static void LoadGameScene(SimpleCallback? onSceneLoaded = null) { }
    public static void SimpleLoad(SimpleCallback? onSceneLoaded = null) { }
}
