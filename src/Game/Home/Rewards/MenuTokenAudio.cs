using Magpie.Core;

namespace Magpie.Home;

/// A short sound for everything that arrives in a counter of the nest.
static class MenuTokenAudio
{
    /// Once in a program, after its first scene.
    public static void HookCloudArrivals()
    {
        FloatingCloud.ElementReachedTarget -= OnCloudElementReached;
        FloatingCloud.ElementReachedTarget += OnCloudElementReached;
    }

    public static void PlayExperience() => Play(AudioController.AudioClips?.menuTokenExperience);

    static void OnCloudElementReached(string cloud) => Play(cloud switch
    {
        "Coins" => AudioController.AudioClips?.menuTokenCoins,
        "Gem" => AudioController.AudioClips?.menuTokenGems,
        "Trophies" => AudioController.AudioClips?.menuTokenTrophies,
        "BlackMarket" => AudioController.AudioClips?.menuTokenBlackMarket,
        _ => null,
    });

    static void Play(SoundFx? sound) => sound?.Play(allowOverlap: true);
}
