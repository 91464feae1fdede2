namespace Magpie.Core;

/// Stands in the first scene and brings up every service of the program, in the order of its settings. Its object carries them from scene to scene.
[Order(Create = -999)]
public sealed class Initializer : Component
{
    static Initializer? instance;

    public required ProjectInitSettings initSettings { get; init; }
    bool manualActivation;

    /// The object that lives as long as the program.
    public static Node Carrier => instance!.Node;
    public static ProjectInitSettings? InitSettings => instance?.initSettings;

    protected override void OnCreate()
    {
        if (instance != null) return;
        instance = this;
        manualActivation = false;
        Platform.FrameRate = 60;
        Scenes.Keep(Node);
        initSettings.Init(this);
    }

    protected override void OnStart()
    {
        if (!manualActivation) LoadGame(true);
    }

    /// Asked for before the first frame, it leaves the call of LoadGame to others.
    public void EnableManualActivation() => manualActivation = true;

    public void LoadGame(bool loadingScene)
    {
        if (loadingScene) GameLoading.LoadGameScene();
        else GameLoading.SimpleLoad();
    }
}
