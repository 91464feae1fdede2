using Magpie.Core;
using Magpie.Run;

namespace Magpie.Player;

/// Not built yet: walks where the player steers.
public sealed class CharacterMovement : Component, INavMeshAgent
{
    public MovementSettings MovementSettings { get; private set; } = new();
    /// Where the bird faces, as fast as it walks.
    public Vector3 MovementVelocity => default;
    public bool HasMoveInput => false;
    public bool IsMovementActive => false;

    public void Init(CharacterBehaviour character) { }
    public void UpdateSettings(MovementSettings normal, MovementSettings aiming) { }
    public void SetAimingState(bool isAiming) { }
    public void PrepareAimingTarget() { }
    public void SetPosition(Vector3 position) => Node.Position = position;
    public void ActivateMovement() { }
    public void DisableMovement() { }
    public void ActivateAgent() { }
    public void DisableAgent() { }
    public void OnNavMeshUpdated() { }
    public void ApplyFootCrowdSettings() { }
    /// While it rides, the scooter steers.
    public void SetMotorcycleNavigationOverride(bool enabled) { }
    /// Walks off the map by itself.
    public void MoveForwardAndDisable(float duration, SimpleCallback? onCompleted) => onCompleted?.Invoke();
    public void Unload() { }
}

/// How quick a hero is, walking or aiming.
public sealed class MovementSettings
{
    public float RotationSpeed { get; init; } = 8;
    public float MoveSpeed { get; init; } = 5.5f;
    public float Acceleration { get; init; } = 780;
    public DuoFloat AnimationMultiplier { get; init; } = new(0, 1.4f);
}
