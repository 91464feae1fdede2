using Silk.NET.OpenGL;

namespace Magpie.Desktop;

/// Not built yet: draws an empty sky.
sealed class SkyRenderer(GL gl) : IRenderer
{
    public void Draw(in RenderFrame frame)
    {
        gl.Viewport(0, 0, (uint)Screen.Size.X, (uint)Screen.Size.Y);
        gl.ClearColor(.62f, .82f, .95f, 1);
        gl.Clear(ClearBufferMask.ColorBufferBit);
    }
}
