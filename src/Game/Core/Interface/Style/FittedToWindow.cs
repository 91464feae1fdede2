namespace Magpie.Core;

/// Takes its place anew whenever the window has changed.
public abstract class FittedToWindow : Component
{
    protected override void OnEnable()
    {
        Screen.Resized += Fit;
        Fit();
    }

    protected override void OnDisable() => Screen.Resized -= Fit;

    protected abstract void Fit();
}
