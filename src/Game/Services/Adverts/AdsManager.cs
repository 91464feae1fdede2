namespace Magpie.Services;

public enum AdProvider { Disable = 0, Dummy = 1, MainNetwork = 2, LegacyNetwork = 3, MediationNetwork = 4 }

/// Not built yet: which adverts there are.
public sealed class AdsSettings : Asset
{
    readonly AdProvider bannerType = AdProvider.Dummy;

    public AdProvider BannerType => bannerType;
}

/// Not built yet: shows adverts.
public static class AdsManager
{
    public static AdsSettings? Settings => null;
    public static bool IsForcedAdEnabled() => false;
    public static void ShowRewardBasedVideo(SimpleBoolCallback callback, bool showErrorMessage = true, string placement = "unknown") => callback(false);
}
