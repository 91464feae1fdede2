namespace Magpie.Enemies;

/// How robots are animated: their behaviours name the state that is to play, and nothing else leads to it.
public static class RobotMotion
{
    const float FadeTime = .12f, ShortestClip = .2f;

    /// A state that plays already, or is being led over to, goes on, unless it is to start again.
    public static void PlayState(this Animator? animator, Key state, bool restart = false)
    {
        if (animator is { IsDestroyed: false, Live: true } && (restart || !animator.IsPlayingOrTransitioningTo(state))) animator.Fade(state, FadeTime);
    }

    public static bool IsPlayingOrTransitioningTo(this Animator animator, Key state) => animator.Current().Key == state || animator.Next().Key == state;

    /// Of the first clip whose name contains this one.
    public static float GetClipDuration(this Animator? animator, string name, float fallback)
    {
        float length = fallback;
        if (animator.Exists() && animator.Clips.FirstOrDefault(clip => clip.Name.Contains(name, StringComparison.OrdinalIgnoreCase)) is { } found) length = found.Length;
        return MathF.Max(length, ShortestClip);
    }
}
