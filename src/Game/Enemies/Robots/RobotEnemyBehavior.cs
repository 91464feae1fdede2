using Magpie.Player;

namespace Magpie.Enemies;

/// A wind-up robot. What it can do stands in its behaviour, when it does it in the state machine beside it.
/// It goes for its target at once and without a pause, and turns by itself while it fights.
public abstract class RobotEnemyBehavior : BaseEnemyBehavior
{
    const float TurningToTarget = 720, TurningAlongWay = 900, LeastPace = .22f, MeshReach = 4;

    /// Some are built larger than their model.
    public Vector3 gameplayScale { get; init; } = Vector3.One;

    protected override Template? DeathEffect => "effect/cog puff";

    /// It knows of a target that it can fight.
    public bool ShouldEngage => !IsDead && IsEngaged && CanAttackCurrentTarget;
    public bool HasLostTarget => IsAggroBlockedBySmoke || !CanAttackCurrentTarget;

    #region Life

    public override void Init()
    {
        ResetCombat();
        base.Init();
        Node.LocalScale = gameplayScale;
    }

    public override void Respawn(Vector3 position)
    {
        ResetCombat();
        base.Respawn(position);
        Node.LocalScale = gameplayScale;
    }

    /// Nothing is left of its last fight.
    protected abstract void ResetCombat();

    /// A robot's states do what others do here.
    public override void Attack() { }
    public override void OnAnimatorCallback(EnemyCallbackType callback) { }

    public override void TakeDamage(float damage, Vector3 projectilePosition, Vector3 projectileDirection, bool dropLoot, Node? attacker, bool isCritical, bool isFinisher)
    {
        if (IsDead) return;
        base.TakeDamage(damage, projectilePosition, projectileDirection, dropLoot, attacker, isCritical, isFinisher);
        if (IsDead || HitAnimationTime >= Time.Now) return;
        HitAnimation(Rng.Look.Int(0, 2));
        RobotSounds.Hit(Node.Position);
    }

    protected override void PlayDeathSound(Vector3 place) => RobotSounds.Break(place);

    #endregion

    #region Walking

    public abstract void PlayWalk();

    /// How quickly it starts, stops and turns.
    protected abstract void TuneAgent();

    protected void TuneAgent(float stoppingDistance, float acceleration, float leastAngularSpeed)
    {
        if (NavMeshAgent is not { } agent) return;
        (agent.StoppingDistance, agent.Acceleration, agent.AutoBraking) = (stoppingDistance, acceleration, true);
        agent.AngularSpeed = MathF.Max(agent.AngularSpeed, leastAngularSpeed);
    }

    public void SetPatrolSpeed() => BeginRun(Stats.PatrollingSpeed, turnsItself: false);

    /// A robot that does not turn itself looks where its way leads.
    protected void BeginRun(float speed, bool turnsItself)
    {
        TuneAgent();
        if (NavMeshAgent is { } agent) (agent.Speed, agent.Turns, agent.Stopped) = (speed, !turnsItself, false);
    }

    protected void StandStill()
    {
        StopMoving();
        if (NavMeshAgent is { } agent) agent.Turns = false;
    }

    /// A robot that has been pushed off the ground goes back to it first.
    protected bool IsOnGround => CanWalk || NavMeshAgent is { Live: true } agent && Nav.Sample(Node.Position, MeshReach, out var ground) && agent.Warp(ground);

    /// At once, whenever it is asked for.
    protected void GoTo(Vector3 place)
    {
        NavMeshAgent!.Stopped = false;
        NavMeshAgent.GoTo(place);
    }

    protected void FaceTarget()
    {
        if (Target.Exists()) Face(Target.Position - Node.Position, TurningToTarget);
    }

    /// Where it goes, or wants to.
    protected void FaceMoveDirection(Vector3 destination)
    {
        var way = NavMeshAgent?.Velocity ?? default;
        if (way.Length() < LeastPace) way = destination - Node.Position;
        if (!Face(way, TurningAlongWay)) FaceTarget();
    }

    bool Face(Vector3 way, float degreesPerSecond)
    {
        way = Calc.Flat(way);
        if (way.LengthSquared() < .001f) return false;
        Node.Rotation = Quat.Toward(Node.Rotation, Quat.Look(way), degreesPerSecond * Time.Delta);
        return true;
    }

    #endregion
}

/// A robot that falls apart where it stands. Only when its parts lie still does it count as beaten and give away what it had.
public abstract class CollapsingRobotBehavior : RobotEnemyBehavior
{
    const float ShortestDeath = .35f;
    static readonly Key die = "Die";

    public float dieAnimationDuration { get; init; } = 1.2f;

    bool _deathPending, _finishingDeath;
    Collider? _body;

    protected override Template? DeathEffect => "effect/last puff";

    protected override void OnCreate()
    {
        base.OnCreate();
        _body = Node.Get<Collider>();
    }

    public override void Respawn(Vector3 position)
    {
        _deathPending = _finishingDeath = false;
        if (_body != null) _body.Enabled = true;
        base.Respawn(position);
    }

    protected override void OnDeath()
    {
        if (_deathPending || IsDead) return;
        _deathPending = IsDead = true;
        StateMachine?.StopMachine();
        StopMoving();
        if (NavMeshAgent is { } agent) agent.Enabled = false;
        // Shots fly through what is left of it.
        if (_body != null) _body.Enabled = false;
        healthbarBehaviour.OrNull()?.DisableBar();
        RobotSounds.Break(Node.Position);
        DeathExplosionVfx.Play(Node.Position, base.DeathEffect);
        animatorRef.PlayState(die, restart: true);
        Run(FallApart());
    }

    IEnumerator<Wait> FallApart()
    {
        yield return Wait.Seconds(MathF.Max(dieAnimationDuration, ShortestDeath));
        FinishDeath();
    }

    void FinishDeath()
    {
        if (_finishingDeath) return;
        (_deathPending, _finishingDeath) = (false, true);
        base.OnDeath();
    }

    protected override void PlayDeathSound(Vector3 place) { }

    /// Switched off meanwhile, it is beaten at once. Not so when it goes with its map: that run has been written up.
    protected override void OnDisable()
    {
        if (_deathPending && !IsDestroyed) FinishDeath();
        base.OnDisable();
    }
}

/// Strolls like a raider, with steps of its own.
public sealed class RobotPatrolState(RobotEnemyBehavior robot) : PatrollingState(robot)
{
    public override void OnStart()
    {
        robot.SetPatrolSpeed();
        base.OnStart();
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        robot.PlayWalk();
    }
}
