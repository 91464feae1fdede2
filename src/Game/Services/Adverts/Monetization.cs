using Magpie.Core;

namespace Magpie.Services;

/// Not built yet: brings up the adverts. Until then there are none.
[Is("monetization")]
public sealed class MonetizationInitModule : InitModule
{
    public override string ModuleName => "Monetization";
    public override void CreateComponent() { }
}

/// Not built yet: brings up what decides when an advert may stand between two screens.
[Is("interstitial unlock")]
public sealed class InterstitialUnlockInitModule : InitModule
{
    public override string ModuleName => "Interstitial Unlock";
    public override void CreateComponent() { }
}
