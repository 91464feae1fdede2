namespace Magpie.Core;

/// Draws nothing, yet takes touches: an invisible area.
public sealed class RaycastGraphics : Graphic
{
    protected override void OnBuild(UiMesh mesh) { }
}
