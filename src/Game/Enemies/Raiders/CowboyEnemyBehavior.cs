namespace Magpie.Enemies;

/// Two revolvers, two shots in a row: the left one first.
public sealed class CowboyEnemyBehavior : GunnerBehaviour
{
    // Set by the template.
    public required Node leftShootPoint { get; init; }
    public required ParticleEffect leftGunFireParticle { get; init; }
    public required Node rightShootPoint { get; init; }
    public required ParticleEffect rightGunFireParticle { get; init; }

    public override void OnAnimatorCallback(EnemyCallbackType callback)
    {
        switch (callback)
        {
            case EnemyCallbackType.LeftHit: Fire(leftShootPoint, leftGunFireParticle, AheadFrom(leftShootPoint)); break;
            case EnemyCallbackType.RightHit: Fire(rightShootPoint, rightGunFireParticle, AheadFrom(rightShootPoint)); break;
            case EnemyCallbackType.HitFinish: InvokeOnAttackFinished(); break;
        }
    }
}

/// Once in a fight it shoots on, whether it sees its target or not.
public sealed class CowboyStateMachine : RangeStateMachine
{
    protected override bool IsReadyToAttack => IsInReach;
    protected override bool IsReadyWhileFollowing => Enemy.CanBeginRangedAttackAgainstCurrentTarget;
}
