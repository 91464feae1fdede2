namespace Magpie.Engine;

/// Draws a frame, or does nothing: tests look at the frame itself.
public interface IRenderer
{
    void Draw(in RenderFrame frame);
}

/// All that one picture shows, as plain arrays that are used again for the next one.
public sealed class RenderFrame
{
}

/// Collects what the cameras see.
sealed class Picture(LoopState loop)
{
    public readonly Dictionary<Key, float> Globals = [];
    readonly RenderFrame frame = new();

    public void Frame() => loop.Options.Renderer?.Draw(in frame);
}
