namespace Magpie.Core;

/// Throws out particles over its own rectangle, steadily and in bursts.
public sealed class UIParticleSystem : Component
{
    sealed class BurstData
    {
        public required UIParticleSettings.BurstSettings burstSettings;
        public bool isActive;
        public int counter;
        public double timeToSpawn;
    }

    public required UIParticleSettings settings { get; init; }

    readonly List<UIParticle> particles = [];
    readonly List<BurstData> burstsData = [];
    RuntimeGenericPool<UIParticle> particlesPool = null!;
    float spawnRate = float.PositiveInfinity;
    double lastSpawnTime;

    public bool IsPlaying { get; set; }
    /// Switches its object off when the last particle is gone.
    public bool DisableWhenReady { get; set; }

    protected override void OnCreate()
    {
        if (settings.emissionPerSecond >= 1) spawnRate = 1f / settings.emissionPerSecond;
        particlesPool = new(settings.uiParticlePrefab!, MostAtOnce(), Node);
        foreach (var burst in settings.bursts)
            burstsData.Add(new() { burstSettings = burst, isActive = burst.loopsCount != 0, timeToSpawn = Time.Now + burst.delay });
        lastSpawnTime = Time.Now + settings.startDelay;
    }

    int MostAtOnce()
    {
        float lifetime = settings.lifetime.Max;
        int most = (int)MathF.Ceiling(settings.emissionPerSecond * lifetime * 1.2f);
        foreach (var burst in settings.bursts)
        {
            float inTime = burst.interval > 0 ? lifetime / burst.interval : 1;
            most += burst.count * (burst.loopsCount >= 0 && burst.loopsCount < inTime ? burst.loopsCount : (int)MathF.Ceiling(inTime));
        }
        return Math.Max(1, most);
    }

    protected override void OnEnable()
    {
        if (!settings.playOnAwake) return;
        IsPlaying = true;
        lastSpawnTime = Time.Now + settings.startDelay;
        DisableWhenReady = false;
    }

    protected override void OnLateFrame()
    {
        Tick(particles);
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
            Spawn((float)elapsed);
        }
        lastSpawnTime = Time.Now - elapsed;
        SpawnBursts();
    }

    /// In order, up to the first one that has ended.
    void SpawnBursts()
    {
        foreach (var burst in burstsData)
        {
            if (!burst.isActive) return;
            if (Time.Now < burst.timeToSpawn) continue;
            for (int i = 0; i < burst.burstSettings.count; i++) Spawn((float)(Time.Now - burst.timeToSpawn));
            burst.counter++;
            if (burst.burstSettings.loopsCount >= 0 && burst.counter >= burst.burstSettings.loopsCount) burst.isActive = false;
            else burst.timeToSpawn += burst.burstSettings.interval;
        }
    }

    void Spawn(float timeSpend)
    {
        var particle = particlesPool.GetComponent();
        particle.Init(settings, timeSpend, FindSpawnPosition(), Vector2.UnitY);
        particles.Add(particle);
    }

    Vector2 FindSpawnPosition() => settings.shape switch
    {
        UIParticleSettings.Shape.Circle => Rng.Look.InCircle() * settings.circleRadius,
        UIParticleSettings.Shape.Rect => new Vector2(Rng.Look.Float(-.5f, .5f), Rng.Look.Float(-.5f, .5f)) * settings.rectSize,
        _ => Vector2.Zero,
    };

    /// Moves them all; who has come to his end goes back to his pool.
    internal static void Tick(List<UIParticle> particles)
    {
        for (int i = 0; i < particles.Count; i++)
        {
            if (particles[i].Exists() && !particles[i].Tick()) continue;
            if (particles[i].Exists()) particles[i].IsActive = false;
            particles.RemoveAt(i--);
        }
    }
}
