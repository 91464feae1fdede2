namespace Magpie.Core;

/// Plays effects by name: explosions, hits, dust. Each goes back to its pool when its last particle is gone.
public sealed class ParticlesController : Component
{
    /// Looking at every one in every frame would cost more than it shows.
    const int FramesBetweenLooks = 7;

    public Particle[] particles { get; init; } = [];

    static readonly Dictionary<Key, Particle> registerParticles = [];
    static readonly List<ParticleCase> activeParticles = [];
    static readonly List<TweenCase> delayedParticles = [];

    public void Init()
    {
        foreach (var particle in particles) RegisterParticle(particle);
        Run(Watch());
    }

    #region Registering

    /// The hash of its name, or -1 when it could not be registered.
    public static int RegisterParticle(Particle particle)
    {
        Key key = particle.particleName;
        string? fault = particle.particleName == "" ? "Particle can't be initialized with empty name!"
            : particle.particlePrefab == null ? "Particle can't be initialized without linked prefab!"
            : registerParticles.ContainsKey(key) ? $"Particle with name {particle.particleName} already register!" : null;
        if (fault != null)
        {
            Log.Error("[Particle Controller]: " + fault);
            return -1;
        }
        particle.Init();
        registerParticles.Add(key, particle);
        return key.Hash;
    }

    public static int RegisterParticle(string particleName, Template? particlePrefab) => RegisterParticle(new Particle(particleName, particlePrefab));
    public static bool HasParticle(Key name) => registerParticles.ContainsKey(name);

    #endregion

    #region Playing

    public static ParticleCase? PlayParticle(Key name, float delay = 0) => Find(name) is { } particle ? PlayParticle(particle, delay) : null;

    /// For what nobody steers any more, such as the hits of every bullet. It allocates nothing, and switches itself off at its end.
    public static void PlayAt(Key name, Vector3 position)
    {
        if (Find(name) is not { } particle || Take(particle) is not { } effect) return;
        effect.Node.Position = position;
        effect.Play();
    }

    static Particle? Find(Key name)
    {
        if (registerParticles.TryGetValue(name, out var particle)) return particle;
        Log.Error(name.ToString() is { Length: > 0 } text ? $"[Particles System]: Particle with type {text} is missing!" : $"[Particles System]: Particle with hash {name.Hash} is missing!");
        return null;
    }

    /// As it was made: whatever used it last may have turned or enlarged it.
    static ParticleEffect? Take(Particle particle)
    {
        if (particle.ParticlePool.GetPooledObject() is not { } node) return null;
        (node.LocalRotation, node.LocalScale) = (Quaternion.Identity, Vector3.One);
        return node.Get<ParticleEffect>();
    }

    public static ParticleCase? PlayParticle(Particle? particle, float delay = 0)
    {
        if (particle == null)
        {
            Log.Error("PlayParticle error: 'particle' cannot be null. Please provide a valid Particle instance.");
            return null;
        }
        return PlayParticle(Take(particle), resetParent: true, delay);
    }

    /// One that stands in the scene, where it is.
    public static ParticleCase? PlayParticle(ParticleEffect? particleSystem, float delay = 0) => PlayParticle(particleSystem, resetParent: false, delay);

    static ParticleCase? PlayParticle(ParticleEffect? particleSystem, bool resetParent, float delay)
    {
        if (particleSystem == null)
        {
            Log.Error("PlayParticle error: 'particleSystem' cannot be null. Please provide a valid ParticleSystem instance.");
            return null;
        }
        particleSystem.Node.Active = true;
        if (delay > 0) particleSystem.Stop();
        else particleSystem.Play();
        var played = new ParticleCase(particleSystem, resetParent);
        if (delay > 0) PlayLater(played, delay);
        else activeParticles.Add(played);
        return played;
    }

    static void PlayLater(ParticleCase played, float delay)
    {
        TweenCase? waiting = null;
        waiting = Tween.DelayedCall(delay, () =>
        {
            delayedParticles.Remove(waiting!);
            if (!played.ParticleSystem.Exists()) return;
            played.ParticleSystem.Play();
            activeParticles.Add(played);
        });
        delayedParticles.Add(waiting!);
    }

    #endregion

    IEnumerator<Wait> Watch()
    {
        while (true)
        {
            for (int i = 0; i < FramesBetweenLooks; i++) yield return Wait.Frame;
            for (int i = activeParticles.Count - 1; i >= 0; i--)
                if (activeParticles[i].IsOver()) activeParticles.RemoveAt(i);
        }
    }

    protected override void OnDestroy()
    {
        foreach (var waiting in delayedParticles) waiting.Kill();
        foreach (var particle in registerParticles.Values) particle.Unload();
        Clear();
    }

    static void Clear()
    {
        delayedParticles.Clear();
        activeParticles.Clear();
        registerParticles.Clear();
    }
}

/// An effect that is known by its name.
public sealed class Particle(string particleName, Template? particlePrefab)
{
    bool isInitialized;

    public string particleName { get; } = particleName;
    public Template? particlePrefab { get; } = particlePrefab;
    public Pool ParticlePool { get; private set; } = null!;

    /// Its template has a behaviour of its own.
    public bool SpecialBehaviour { get; private set; }

    public void Init()
    {
        if (isInitialized) return;
        isInitialized = true;
        ParticlePool = new(particlePrefab, "Particle_" + particleName);
        SpecialBehaviour = particlePrefab!.Sample.Get<ParticleBehaviour>() != null;
        if (particlePrefab.Sample.Get<ParticleEffect>() == null) Log.Error($"[Particles]: Particle ({particleName}) prefab doesn't contain a ParticleSystem component!");
    }

    internal void Unload()
    {
        if (isInitialized) PoolManager.DestroyPool(ParticlePool);
        isInitialized = false;
    }
}

/// One use of an effect.
public sealed class ParticleCase
{
    /// Without a limit.
    const double Unlimited = -1;

    double disableTime = Unlimited;

    internal ParticleCase(ParticleEffect particleSystem, bool resetParent)
    {
        (ParticleSystem, ResetParent) = (particleSystem, resetParent);
        SpecialBehavior = particleSystem.Node.Get<ParticleBehaviour>();
        SpecialBehavior?.OnParticleActivated();
    }

    public ParticleEffect ParticleSystem { get; }
    public ParticleBehaviour? SpecialBehavior { get; }
    /// It leaves whatever it was hung on when it is put back.
    public bool ResetParent { get; }
    public bool IsForceStopped { get; set; }

    public ParticleCase SetPosition(Vector3 position)
    {
        ParticleSystem.Node.Position = position;
        return this;
    }

    public ParticleCase SetScale(Vector3 scale)
    {
        ParticleSystem.Node.LocalScale = scale;
        return this;
    }

    public ParticleCase SetRotation(Quaternion rotation)
    {
        ParticleSystem.Node.Rotation = rotation;
        return this;
    }

    /// From now on, in the game's time.
    public ParticleCase SetDuration(float duration)
    {
        disableTime = Time.Now + duration;
        return this;
    }

    /// Stopped ones let their particles die and switch themselves off; finished ones are put back here.
    internal bool IsOver()
    {
        if (!ParticleSystem.Exists()) return true;
        if (IsForceStopped || disableTime != Unlimited && disableTime < Time.Now)
        {
            ParticleSystem.Stop();
            return true;
        }
        if (ParticleSystem.Alive) return false;
        var node = ParticleSystem.Node;
        if (ResetParent && node.Parent != null) node.SetParent(null);
        ParticleSystem.Stop();
        node.Active = false;
        SpecialBehavior?.OnParticleDisabled();
        return true;
    }
}

/// What an effect does besides throwing particles.
public abstract class ParticleBehaviour : Component
{
    public abstract void OnParticleActivated();
    public abstract void OnParticleDisabled();
}

/// An effect that is used again must not draw a streak from where it was last.
public sealed class TrailParticleBehaviour : ParticleBehaviour
{
    public Trail[] trails { get; init; } = [];

    public override void OnParticleActivated() { }

    public override void OnParticleDisabled()
    {
        foreach (var trail in trails) trail.Clear();
    }
}
