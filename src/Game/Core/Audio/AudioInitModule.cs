namespace Magpie.Core;

/// Brings up the sounds.
[Is("audio")]
public sealed class AudioInitModule : InitModule
{
    readonly AudioClips? audioSettings;
    readonly int audioSourcesPoolSize = 4;
    readonly float maxDistance = 30, spread = 180;
    readonly Curve rolloffCurve = Curve.Linear(1, 0);

    public override string ModuleName => "Audio Controller";

    public override void CreateComponent()
    {
        AudioController.OverrideDefault3DAudioSettings(maxDistance, spread, rolloffCurve);
        AudioController.Init(audioSettings, audioSourcesPoolSize);
    }
}
