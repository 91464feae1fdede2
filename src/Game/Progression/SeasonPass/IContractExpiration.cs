namespace Magpie.Progression;

/// When a season pass begins anew.
public interface IContractExpiration
{
    bool IsExpirationEnabled { get; }
    bool HasCrossedBoundary(DateTime last, DateTime now);
}
