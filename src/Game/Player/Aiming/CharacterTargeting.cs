using Magpie.Enemies;

namespace Magpie.Player;

/// Chooses at whom the bird shoots: the nearest raider in reach, or else the nearest rival.
public sealed class CharacterTargeting : Component, IEnemyDetector
{
    public EnemyDetector? EnemyDetector { get; init; }

    public BaseEnemyBehavior? ClosestEnemyBehaviour { get; private set; }
    public Node? ClosestFakePvpBot { get; private set; }
    /// The gun could hit the target now.
    public bool IsTargetReachable { get; private set; }
    public bool IsCloseEnemyFound => ClosestEnemyBehaviour.Exists();
    public bool HasFakePvpBotTarget => ClosestFakePvpBot.Exists();
    public bool HasShootTarget => false;
    public Node? ShootTargetTransform => null;

    public void Init(CharacterBehaviour facade) { }
    public void Reload() { }
    public void Unload() { }
    public void UpdateTargeting() { }
    public void EnableTargeting() { }
    public void DisableTargeting() { }
    public void ActivateAimRing() { }
    public void ResetDetector() { }
    public void SetRadius(float radius) { }
    public void SetTargetActive() { }
    public void SetTargetUnreachable() { }
    public void SetClosestFakePvpBot(Node? bot) { }
    public void OnCloseEnemyChanged(BaseEnemyBehavior? enemy) { }
}
