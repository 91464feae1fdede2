namespace Magpie.Core;

/// Keeps the rain over the ground that the camera sees, and lets it patter.
sealed class RainCloud : Component
{
    protected override void OnEnable() => Node.Get<SoundSource>()?.Play();
    protected override void OnDisable() => Node.Get<SoundSource>()?.Stop();

    protected override void OnLateFrame()
    {
        if (Camera.Main is not { } camera) return;
        var (from, ahead) = (camera.Node.Position, camera.Node.Forward);
        float way = ahead.Y < -.2f ? MathF.Min(from.Y / -ahead.Y, 40) : 20;
        Node.Position = (from + ahead * way) with { Y = 0 };
    }
}
