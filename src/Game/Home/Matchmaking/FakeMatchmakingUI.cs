namespace Magpie.Home;

/// Not built yet: gathers the other birds. Until then they are all there.
public sealed class FakeMatchmakingUI : Component
{
    public void StartMatchmaking(Action? onSuccess, Action? onCanceled) => onSuccess?.Invoke();
}
