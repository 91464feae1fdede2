using System.Diagnostics.CodeAnalysis;

namespace Magpie.Core;

/// Tweens that are ended together.
public sealed class TweenCaseCollection
{
    readonly List<TweenCase> tweenCases = [];

    public IReadOnlyList<TweenCase> TweenCases => tweenCases;

    public void AddTween(TweenCase? tweenCase)
    {
        if (tweenCase != null) tweenCases.Add(tweenCase);
    }

    /// Also true for an empty one.
    public bool IsComplete() => tweenCases.TrueForAll(static t => t.IsCompleted);

    public void Kill()
    {
        foreach (var tween in tweenCases) tween.Kill();
    }

    public static TweenCaseCollection operator +(TweenCaseCollection? collection, TweenCase? tweenCase)
    {
        collection ??= new();
        collection.AddTween(tweenCase);
        return collection;
    }
}

/// Questions and orders to a tween that may not be there.
public static class TweenExtensions
{
    public static bool ExistsAndActive([NotNullWhen(true)] this TweenCase? tweenCase) => tweenCase is { IsActive: true };

    /// Whether there was something to end.
    public static bool KillActive(this TweenCase? tweenCase)
    {
        if (!tweenCase.ExistsAndActive()) return false;
        tweenCase.Kill();
        return true;
    }

    public static bool KillActive(this TweenCase?[]? tweenCases)
    {
        bool any = false;
        foreach (var tween in tweenCases ?? []) any |= tween.KillActive();
        return any;
    }

    public static bool KillActive(this TweenCaseCollection? collection)
    {
        if (collection == null || collection.IsComplete()) return false;
        collection.Kill();
        return true;
    }
}
