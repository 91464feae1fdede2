namespace Magpie.Services;

/// The network that shows a kind of advert. Only the dummy and the main network can.
public enum AdProvider { Disable = 0, Dummy = 1, MainNetwork = 2, LegacyNetwork = 3, MediationNetwork = 4 }

public enum AdType { Banner = 0, Interstitial = 1, RewardedVideo = 2 }
public enum DebugGeography { Disabled = 0, EEA = 1, NotEEA = 2 }
public enum ConsentRequirementStatus { Unknown = 0, NotRequired = 1, Required = 2 }
public enum BannerPosition { Bottom = 0, Top = 1 }

/// Which adverts there are and how often they come.
[Is("adverts")]
public sealed class AdsSettings : Asset
{
    readonly AdProvider bannerType = AdProvider.Dummy, interstitialType = AdProvider.Dummy, rewardedVideoType = AdProvider.Dummy;
    readonly bool loadAdsOnStart = true;
    readonly float interstitialStartDelay, interstitialShowingDelay;
    readonly bool autoShowInterstitial;
    readonly int interstitialMinSuccessfulExtractions = 5, interstitialCooldownSeconds = 180;
    readonly float loadingAdDuration;
    readonly string loadingMessage = "Ad is loading..";
    readonly bool isConsentEnabled = true, consentTagForUnderAgeOfConsent, consentDebugMode;
    readonly DebugGeography consentDebugGeography = DebugGeography.Disabled;
    readonly bool isIDFAEnabled;
    readonly string trackingDescription = "Your data will be used to deliver personalized ads to you.";
    readonly AdMainNetworkContainer mainNetworkContainer = new();
    readonly AdDummyContainer dummyContainer = new();

    public AdProvider BannerType => bannerType;
    public AdProvider InterstitialType => interstitialType;
    /// Where it is off, the game grants or charges without a video.
    public AdProvider RewardedVideoType => rewardedVideoType;
    public bool LoadAdsOnStart => loadAdsOnStart;
    /// Seconds of game time before the first one, and after any other advert.
    public float InterstitialStartDelay => interstitialStartDelay;
    public float InterstitialShowingDelay => interstitialShowingDelay;
    public bool AutoShowInterstitial => autoShowInterstitial;
    public int InterstitialMinSuccessfulExtractions => interstitialMinSuccessfulExtractions;
    public int InterstitialCooldownSeconds => interstitialCooldownSeconds;
    /// Above 0, a loading panel stands this long before an advert.
    public float LoadingAdDuration => loadingAdDuration;
    public string LoadingMessage => loadingMessage;
    public bool IsConsentEnabled => isConsentEnabled;
    public bool ConsentTagForUnderAgeOfConsent => consentTagForUnderAgeOfConsent;
    public bool ConsentDebugMode => consentDebugMode;
    public DebugGeography ConsentDebugGeography => consentDebugGeography;
    public bool IsIDFAEnabled => isIDFAEnabled;
    public string TrackingDescription => trackingDescription;
    public AdMainNetworkContainer MainNetworkContainer => mainNetworkContainer;
    public AdDummyContainer DummyContainer => dummyContainer;

    public bool IsDummyEnabled() => AdProvider.Dummy == bannerType || AdProvider.Dummy == interstitialType || AdProvider.Dummy == rewardedVideoType;
}

/// What the main network needs to know. The ids come with a contract.
public sealed class AdMainNetworkContainer
{
    public enum BannerPlacementType { Banner = 0, MediumRectangle = 1, IABBanner = 2, Leaderboard = 3 }

    public string AndroidBannerID { get; init; } = "";
    public string AndroidInterstitialID { get; init; } = "";
    public string AndroidRewardedVideoID { get; init; } = "";
    /// Shows one whenever the player comes back to the game.
    public bool UseAppOpenAd { get; init; }
    public string AndroidAppOpenAdID { get; init; } = "";
    public int AppOpenAdExpirationHoursTime { get; init; } = 4;
    public BannerPlacementType BannerType { get; init; }
    public BannerPosition BannerPosition { get; init; }
}

public sealed class AdDummyContainer
{
    public BannerPosition BannerPosition { get; init; }
}

/// Everything about money from outside the game.
[Is("monetization settings")]
public sealed class MonetizationSettings : Asset
{
    readonly AdsSettings? adsSettings;
    readonly bool isModuleActive = true, verboseLogging, debugMode;
    readonly List<string> testDevices = [];
    readonly string privacyLink = "", termsOfUseLink = "";

    public AdsSettings? AdsSettings => adsSettings;
    public bool IsModuleActive => isModuleActive;
    public bool VerboseLogging => verboseLogging;
    public bool DebugMode => debugMode;
    public IReadOnlyList<string> TestDevices => testDevices;
    public string PrivacyLink => privacyLink;
    public string TermsOfUseLink => termsOfUseLink;
}
