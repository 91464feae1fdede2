namespace Magpie.Engine;

/// Collects what the cameras see.
sealed class Picture(LoopState loop)
{
    public readonly Dictionary<Key, float> Globals = [];
    readonly RenderFrame frame = new();

    public void Frame()
    {
        frame.Screen = loop.Platform.Screen;
        frame.Time = loop.RealTime;
        frame.Interface = loop.Layout.Paint();
        loop.Options.Renderer?.Draw(in frame);
    }
}
