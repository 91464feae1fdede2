namespace Magpie.Tutorial;

/// Not built yet: Auntie Jay, who tells newcomers what to do. Until then she is silent.
public sealed class TutorialLandingSpeechGuide : Component
{
    public static TutorialLandingSpeechGuide? Instance => null;
    public void ShowPhase(TutorialMascotSpeechPhaseId id) { }
    public void DismissActive() { }
}
