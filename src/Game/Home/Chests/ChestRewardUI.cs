using Magpie.Progression;

namespace Magpie.Home;

/// Not built yet: the page on which a chest is opened. Until then its contents are simply there.
public sealed class ChestRewardUI : Component
{
    public static ChestRewardUI? Instance => null;
    public void StartSequence(ChestReward reward, Action onCompleted) => onCompleted();
}
