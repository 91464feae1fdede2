namespace Magpie.Core;

public enum CameraType { Gameplay = 0, Preview = 1, Extraction = 2 }

/// Describes a shot and works out where the real camera would stand for it.
public sealed class VirtualCamera : Component
{
    public CameraType cameraType { get; init; }
    public CameraLocalData cameraData { get; init; } = new();

    bool isActive, isShaking;
    float shakeGain;
    TweenCase? shakeTweenCase;
    float visionMultiplier = 1;

    public bool IsActive => isActive;
    public CameraType CameraType => cameraType;
    public CameraLocalData CameraData => cameraData;
    /// It stands between this shot and another one.
    public bool IsBlending { get; private set; }
    public Node? Target { get; private set; }

    public void Init() => isActive = IsBlending = false;
    public void Activate() => isActive = true;
    public void Disable() => isActive = false;
    public void StartTransition() => IsBlending = true;
    public void StopTransition() => IsBlending = false;

    protected override void OnLateFrame()
    {
        if (!isActive && !IsBlending || !Target.Exists()) return;
        var position = Target.Position + cameraData.FollowOffset * visionMultiplier;
        if (isShaking) position += Rng.Look.OnSphere() * (shakeGain * Time.Delta);
        cameraData.UpdatePosition(position);
        cameraData.UpdateRotation(Quat.Angles(cameraData.SimpleRotation));
    }

    #region The shot

    public void SetTarget(Node? target) => Target = target;
    public void SetFollowOffset(Vector3 offset) => cameraData.FollowOffset = offset;
    public void SetFov(float fieldOfView) => cameraData.FieldOfView = fieldOfView;

    public void SetSimpleRotation(Vector3 angles)
    {
        cameraData.SimpleRotation = angles;
        cameraData.UpdateRotation(Quat.Angles(angles));
    }

    /// Steps back to show more, or nearer.
    public void SetVisionMultiplier(float multiplier, float duration)
    {
        if (duration <= 0) visionMultiplier = multiplier;
        else Tween.DoFloat(visionMultiplier, multiplier, duration, value => visionMultiplier = value);
    }

    #endregion

    /// One shake at a time: who comes while it lasts is ignored.
    public void Shake(float fadeInTime, float fadeOutTime, float duration, float gain)
    {
        if (isShaking) return;
        isShaking = true;
        shakeTweenCase?.Kill();
        shakeGain = 0;
        shakeTweenCase = Tween.DoFloat(0, gain, fadeInTime, SetShakeGain).OnComplete(() =>
        {
            shakeTweenCase = Tween.DelayedCall(duration, FadeOut);
        });

        void FadeOut() => shakeTweenCase = Tween.DoFloat(gain, 0, fadeOutTime, SetShakeGain).OnComplete(() => isShaking = false);
    }

    void SetShakeGain(float value) => shakeGain = value;

    protected override void OnDestroy() => shakeTweenCase?.Kill();
}
