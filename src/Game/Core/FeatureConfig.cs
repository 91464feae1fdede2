namespace Magpie.Core;

/// The numbers of a feature. They are found by their path on every call, so nobody keeps old ones.
static class FeatureConfig
{
    /// For a feature that does without, or stays off.
    public static T? Load<T>(string feature, string path) where T : Asset
    {
        var config = Assets.Load<T>(path);
        if (config == null) Log.Warn($"[{feature}] Missing config at Resources/{path}.");
        return config;
    }

    /// Without its file the feature works with the defaults of the class.
    public static T LoadOrDefault<T>(string feature, string path) where T : Asset, new()
    {
        if (Assets.Load<T>(path) is { } config) return config;
        Log.Warn($"[{feature}] Missing config at Resources/{path}. Using runtime defaults.");
        return new();
    }
}
