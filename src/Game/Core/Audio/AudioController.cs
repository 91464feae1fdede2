namespace Magpie.Core;

/// Not built yet: plays the game's sounds. Until then it is silent.
public static class AudioController
{
    public static AudioClips? AudioClips => null;
    public static void PlaySound(SoundClip clip, float volumePercentage = 1, float pitch = 1, bool ignoreListenerPause = false, bool allowOverlap = false) { }
}

/// Not built yet: the game's sounds by what they stand for.
public sealed class AudioClips : Asset
{
    public SoundFx upgrade { get; } = new();
    public SoundFx weaponUnlock { get; } = new();
}

/// Not built yet: one sound with its loudness.
public sealed class SoundFx
{
    public void Play(bool ignoreListenerPause = false, bool allowOverlap = false) { }
}
