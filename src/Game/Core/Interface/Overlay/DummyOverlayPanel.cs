namespace Magpie.Core;

/// Fades to black and back, for scenes that bring no panel of their own.
public sealed class DummyOverlayPanel : IOverlayPanel
{
    Canvas canvas = null!;
    Image image = null!;
    TweenCase? fadeTweenCase;

    public void SetCanvas(Canvas canvas) => this.canvas = canvas;

    public void Init()
    {
        var node = canvas.Rect.Child("Overlay Image");
        node.Stretch();
        image = node.Add(new Image { Color = Color.Clear });
    }

    public void Clear()
    {
        fadeTweenCase?.Kill();
        canvas.Node.Destroy();
    }

    public void Show(float duration, SimpleCallback? onCompleted) => Fade(1, duration, onCompleted);
    public void Hide(float duration, SimpleCallback? onCompleted) => Fade(0, duration, onCompleted);

    void Fade(float alpha, float duration, SimpleCallback? onCompleted)
    {
        fadeTweenCase?.Kill();
        if (duration <= 0)
        {
            image.SetAlpha(alpha);
            onCompleted?.Invoke();
            return;
        }
        fadeTweenCase = image.DOFade(alpha, duration, unscaledTime: true).OnComplete(() => onCompleted?.Invoke());
    }

    public void SetState(bool state) => canvas.Visible = state;
    public void SetLoadingState(bool state) { }
}
