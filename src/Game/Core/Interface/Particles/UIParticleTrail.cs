namespace Magpie.Core;

/// Leaves particles behind a moving point of the interface.
public sealed class UIParticleTrail : Component
{
    public required UIParticleSettings settings { get; init; }
    /// New ones begin where it is.
    public required RectNode targetRect { get; init; }

    readonly List<UIParticle> particles = [];
    PoolGeneric<UIParticle>? particlePool;
    float spawnRate;
    double lastSpawnTime;

    public Vector2 AnchoredPos { get => targetRect.Anchored; set => targetRect.Anchored = value; }
    public bool IsPlaying { get; set; }
    /// Switches its object off when the last particle is gone.
    public bool DisableWhenReady { get; set; }
    public Vector3 NormalizedVelocity { get; set; }

    public void SetPool(PoolGeneric<UIParticle> pool) => particlePool = pool;

    public void Init()
    {
        DisableWhenReady = false;
        lastSpawnTime = Time.Now;
    }

    protected override void OnCreate()
    {
        spawnRate = 1f / settings.emissionPerSecond;
        lastSpawnTime = Time.Now;
    }

    protected override void OnLateFrame()
    {
        UIParticleSystem.Tick(particles);
        if (particles.Count == 0 && DisableWhenReady) Node.Active = false;
        if (!IsPlaying)
        {
            lastSpawnTime = Time.Now;
            return;
        }
        double elapsed = Time.Now - lastSpawnTime;
        while (elapsed >= spawnRate)
        {
            elapsed -= spawnRate;
            if (particlePool?.GetPooledComponent() is not { } particle) continue;
            particle.Init(settings, (float)elapsed, AnchoredPos, new(NormalizedVelocity.X, NormalizedVelocity.Y));
            particles.Add(particle);
        }
        lastSpawnTime = Time.Now - elapsed;
    }
}
