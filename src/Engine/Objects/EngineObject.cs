using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace Magpie.Engine;

/// What can be destroyed: nodes and components. A destroyed one is still a reference, so ask Exists or OrNull, never for null.
public abstract class EngineObject
{
    protected EngineObject() => Id = LoopState.NextId();

    public int Id { get; }
    public bool IsDestroyed { get; internal set; }
}

public static class EngineObjectExtensions
{
    /// True for what is set and has not been destroyed.
    [OverloadResolutionPriority(1)]
    public static bool Exists([NotNullWhen(true)] this EngineObject? item) => item is { IsDestroyed: false };

    /// The same for something known by an interface.
    public static bool Exists<T>([NotNullWhen(true)] this T? item) where T : class => item is not (null or EngineObject { IsDestroyed: true });

    /// A destroyed object counts as none: target.OrNull()?.Hit(5)
    public static T? OrNull<T>(this T? item) where T : class => item is null or EngineObject { IsDestroyed: true } ? null : item;
}
