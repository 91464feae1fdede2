using Magpie.Core;

namespace Magpie.Run;

/// Flies to pieces, once, when a bullet or a blast reaches it or a scooter drives into it. The pieces stay about.
public sealed class BreakableProp : Component
{
    const float SmallestReach = .25f, UsualReach = .5f;
    /// Pieces fly fastest from its middle, and slower farther out, down to a share.
    const float FarShare = .55f, NearShare = .75f;
    /// Upwards they go at most at this share of the fastest.
    const float SteepestShare = .65f;

    static readonly List<BreakableProp> ActiveBreakables = new(32);

    // Set by the template.
    /// All below it are bodies; it is switched off until then.
    public required Node piecesRoot { get; init; }
    public float explosionSpeed { get; init; } = 9;
    /// Added for each metre a second of whatever broke it.
    public float driveSpeedBoost { get; init; } = .35f;
    public float explosionRadius { get; init; } = 2.5f;
    public float upwardsBias { get; init; } = .55f;
    public float torqueStrength { get; init; } = 8;
    public float maxPieceSpeed { get; init; } = 14;
    public SoundClip[] sounds { get; init; } = [];

    public bool IsShattered { get; private set; }

    protected override void OnEnable()
    {
        if (!IsShattered) ActiveBreakables.Add(this);
    }

    protected override void OnDisable() => ActiveBreakables.Remove(this);

    /// How many of them broke.
    public static int ShatterInRadius(Vector3 center, float radius, float impactSpeed)
    {
        int count = 0;
        for (int i = ActiveBreakables.Count - 1; i >= 0; i--)
        {
            var prop = ActiveBreakables[i];
            var way = Calc.Flat(prop.Node.Position - center);
            if (way.Length() <= radius + ReachOf(prop.Node) && prop.TryShatter(center, PhysicsPropCombat.Flat(way, default, Vector3.UnitZ), impactSpeed)) count++;
        }
        return count;
    }

    /// How far a thing stands out from its middle.
    internal static float ReachOf(Node prop) => prop.Get<Collider>() is { Live: true, Bounds.Extents: var half } ? MathF.Max(SmallestReach, MathF.Max(half.X, half.Z)) : UsualReach;

    public bool TryShatter(Vector3 hitPoint, Vector3 hitDirection, float impactSpeed)
    {
        if (IsShattered) return false;
        IsShattered = true;
        var center = Node.Get<Collider>()?.Bounds.Center ?? Node.Position;
        var pieces = piecesRoot.AllInChildren<Body>(inactive: true);
        piecesRoot.SetParent(null);
        piecesRoot.Active = true;
        var ahead = PhysicsPropCombat.Flat(hitDirection, Node.Forward, Vector3.UnitZ);
        float speed = explosionSpeed + MathF.Max(0, impactSpeed) * driveSpeedBoost;
        // They begin inside each other, and would burst apart like a bomb.
        for (int i = 0; i < pieces.Count; i++)
            for (int other = 0; other < i; other++) Physics.IgnorePair(pieces[i].Node.Get<Collider>()!, pieces[other].Node.Get<Collider>()!);
        foreach (var piece in pieces) Launch(piece, center, ahead, speed);
        piecesRoot.Add(new BreakableDebrisSettler());
        if (sounds.Length > 0) AudioController.PlaySound(Rng.Pick(sounds), center);
        Node.Destroy();
        return true;
    }

    void Launch(Body piece, Vector3 center, Vector3 ahead, float speed)
    {
        var away = piece.Center - center;
        var way = Calc.Unit(.85f * ahead + (away == default ? ahead : Vector3.Normalize(away)) + upwardsBias * Vector3.UnitY);
        float near = 1 - MathF.Min(1, away.Length() / explosionRadius), pace = MathF.Min(maxPieceSpeed, speed * (FarShare + NearShare * near));
        // A low one is not driven into the ground.
        piece.Velocity = new(way.X * pace, Math.Clamp(way.Y * pace, 0, SteepestShare * maxPieceSpeed), way.Z * pace);
        piece.Spin = Rng.OnSphere() * torqueStrength;
    }
}

/// Clears away what came down on a roof: its slope is flat for things that fall, and a plank would float over it.
public sealed class BreakableDebrisSettler : Component
{
    const float SettleSeconds = 3, HighestRest = 1.2f, FadeSeconds = .3f;

    protected override void OnStart() => Run(Settle());

    IEnumerator<Wait> Settle()
    {
        yield return Wait.Seconds(SettleSeconds);
        foreach (var piece in Node.AllInChildren<Body>())
            if (piece.Center.Y > HighestRest) piece.Node.ScaleTo(0, FadeSeconds).BindTo(piece.Node).OnDone(() => piece.Node.Destroy());
    }
}
