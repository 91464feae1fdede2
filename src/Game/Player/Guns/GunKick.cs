namespace Magpie.Player;

/// Throws a gun's model back at each shot and lets it come forward again, whatever holds the gun itself.
public sealed class GunKick : Component
{
    /// In degrees that the muzzle jumps up for each metre that the gun is thrown back.
    public float Rise { get; init; } = 70;

    Vector3 _rest;
    float _distance, _backTime, _returnTime, _time;
    bool _isMoving;

    protected override void OnCreate() => _rest = Node.LocalPosition;

    public void Play(float distance, float backTime, float returnTime)
    {
        (_distance, _backTime, _returnTime, _time) = (distance, MathF.Max(.001f, backTime), MathF.Max(.001f, returnTime), 0);
        _isMoving = true;
    }

    protected override void OnFrame()
    {
        if (!_isMoving) return;
        _time += Time.Delta;
        float back = _distance * (_time < _backTime ? _time / _backTime : MathF.Max(0, 1 - (_time - _backTime) / _returnTime));
        _isMoving = _time < _backTime + _returnTime;
        Node.LocalPosition = _rest + new Vector3(0, 0, -back);
        Node.LocalAngles = new(-back * Rise, 0, 0);
    }
}
