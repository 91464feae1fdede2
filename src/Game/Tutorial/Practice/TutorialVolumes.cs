using Magpie.Player;
using Magpie.Run;

namespace Magpie.Tutorial;

/// A place of the practice island where something is explained to whoever walks into it for the first time.
public abstract class TutorialVolume : Component
{
    BoxCollider _volume = null!;

    protected bool IsConsumed => !_volume.Enabled;

    protected override void OnCreate()
    {
        _volume = Node.Need<BoxCollider>();
        _volume.IsTrigger = true;
        Node.Layer = Layers.Interactable;
        if (WorldSaveController.WorldIndex != 0) _volume.Enabled = Enabled = false;
    }

    protected override void OnTouchEnter(Collider other)
    {
        if (IsConsumed || other.Node.Tag != "Player" || CharacterBehaviour.IsDead || other.Node.GetInParents<CharacterBehaviour>() is not { } bird) return;
        if (TryExplain(bird)) _volume.Enabled = false;
    }

    /// False when it can't be explained now.
    protected abstract bool TryExplain(CharacterBehaviour bird);

    /// Right across the island, or newcomers would walk round it.
    protected static Node Across(string name, float width)
    {
        var node = new Node(name);
        node.Add(new BoxCollider { Center = new(0, 1, 0), Size = new(width, 2, 2), IsTrigger = true });
        return node;
    }
}

/// Where newcomers are told to fill the bag and then to leave.
public sealed class TutorialLootEscapeBannerTrigger : TutorialVolume
{
    protected override bool TryExplain(CharacterBehaviour bird)
    {
        TutorialLandingSpeechGuide.Instance?.ShowPhase(TutorialMascotSpeechPhaseId.LootAndEscape);
        return true;
    }

    [Template("tutorial/loot and escape")]
    static Node Build()
    {
        var node = Across("Loot And Escape", 44);
        node.Add(new TutorialLootEscapeBannerTrigger());
        return node;
    }
}

/// Stands right before the pad. A bird that comes before the pad is open has found the place without help, and is told nothing.
public sealed class TutorialExtractionTrigger : TutorialVolume
{
    protected override bool TryExplain(CharacterBehaviour bird)
    {
        if (ActiveMap.ExtractionZones.Any(zone => zone.IsOpen)) TutorialLandingSpeechGuide.Instance?.ShowPhase(TutorialMascotSpeechPhaseId.ExtractionReady);
        return true;
    }

    [Template("tutorial/extraction ready")]
    static Node Build()
    {
        var node = Across("Extraction Ready", 9);
        node.Add(new TutorialExtractionTrigger());
        return node;
    }
}
