namespace Magpie.Rivals;

/// Walks a rival where its brain wants it.
public sealed class FakePvpBotMovement : Component
{
    const float SlowestSpeed = 1;

    NavAgent _agent = null!;

    public void Init(float moveSpeed)
    {
        _agent = Node.Get<NavAgent>()!;
        SetSpeed(moveSpeed);
        // Sharp turns, as players make them.
        (_agent.AngularSpeed, _agent.Acceleration, _agent.AutoBraking, _agent.StoppingDistance) = (720, 16, true, 1.4f);
    }

    /// Of its own speed, from 0 to 1.
    public float Velocity01 => _agent.Speed <= .01f ? 0 : Calc.Clamp01(_agent.Velocity.Length() / _agent.Speed);

    public void SetSpeed(float moveSpeed) => _agent.Speed = MathF.Max(SlowestSpeed, moveSpeed);
    /// Otherwise the brain turns it.
    public void SetUpdateRotation(bool enabled) => _agent.Turns = enabled;

    public void MoveTo(Vector3 position)
    {
        if (!_agent.OnMesh) return;
        _agent.Stopped = false;
        _agent.GoTo(position);
    }

    public void Stop()
    {
        if (_agent.OnMesh) _agent.Stopped = true;
    }

    public void Warp(Vector3 position)
    {
        if (_agent is { Live: true, OnMesh: true }) _agent.Warp(position);
        else Node.Position = position;
    }

    public bool ReachedDestination(float minDistance) => !_agent.OnMesh || _agent.RemainingDistance <= MathF.Max(.5f, minDistance);
}
