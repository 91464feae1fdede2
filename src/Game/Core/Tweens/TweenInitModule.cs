namespace Magpie.Core;

/// Brings up the tweens and the easings that are authored by name.
[Is("tweens")]
public sealed class TweenInitModule : InitModule
{
    readonly CustomEasingFunction[] customEasingFunctions = [];
    readonly int tweensUpdateCount = 300;
    readonly int tweensFixedUpdateCount = 30;
    readonly int tweensLateUpdateCount;

    public override string ModuleName => "Tween";

    public override void CreateComponent()
    {
        Initializer.Carrier.Add(new Tween()).Init(tweensUpdateCount, tweensFixedUpdateCount, tweensLateUpdateCount, systemLogs: false);
        Ease.Init(customEasingFunctions);
    }
}
