namespace Magpie.Core;

/// The numbers of a feature. Without their file it works with the defaults of its class.
static class FeatureConfig
{
    /// Found by its path on every call, so nobody keeps an old one.
    public static T LoadOrDefault<T>(string feature, string path) where T : Asset, new()
    {
        if (Assets.Load<T>(path) is { } config) return config;
        Log.Warn($"[{feature}] Missing config at Resources/{path}. Using runtime defaults.");
        return new();
    }
}
