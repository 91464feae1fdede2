namespace Magpie.Core;

/// What is heard while something is opened or searched. There is never more than one rummaging at a time.
public static class ChestOpenAudio
{
    static AudioSourceCase? _openingSource;

    public static void StartOpening(Vector3 position)
    {
        StopOpening();
        _openingSource = AudioController.AudioClips?.chestOpening.PlayLoop(position);
    }

    /// Whatever started it also stops it when it is switched off or destroyed.
    public static void StopOpening()
    {
        AudioController.StopSource(_openingSource);
        _openingSource = null;
    }

    public static void PlayOpened(Vector3 position)
    {
        StopOpening();
        AudioController.AudioClips?.chestOpen.Play(position);
    }

    public static void PlayLockedUnlock(Vector3 position) => AudioController.AudioClips?.lockedChestUnlock.Play(position);

    public static void PlayLockedOpened(Vector3 position)
    {
        StopOpening();
        AudioController.AudioClips?.lockedChestOpen.Play(position);
    }

    /// The sound must not go on at home.
    internal static void ResetRun() => StopOpening();
}
