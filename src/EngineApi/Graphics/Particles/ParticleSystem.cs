namespace EngineApi;

/// <summary>
/// Emits particles, such as dust, sparks or confetti. Its random numbers are reproducible: they depend on its seed, or without one on the order in which
/// systems are activated.
/// </summary>
public sealed class ParticleSystem : LitRenderer, IAnimatedRenderer
{
    /// <summary>Just before 0, so that bursts at 0 are still emitted.</summary>
    private const float StartTime = -1e-6f;

    /// <summary>The last fraction of their lifetime, in which particles shrink unless their size or color is animated.</summary>
    private const float ShrinkFraction = 0.35f;

    private readonly RandomStream _random = new(0);
    private Particle[] _particles = new Particle[16];
    private int _count;
    private float _pendingParticles;

    // Playback

    /// <summary>Seconds until it stops emitting, or begins again.</summary>
    public float duration { get; set; } = 1;

    public bool loop { get; set; } = true;

    public bool playOnAwake { get; set; } = true;

    public float startDelay { get; set; }

    /// <summary>Destroys the object after the last particle.</summary>
    public bool destroyWhenDone { get; set; }

    public int maxParticles { get; set; } = 1000;

    /// <summary>The seed of its random numbers; 0 gives each system its own.</summary>
    public int randomSeed { get; set; }

    // Emission

    /// <summary>Particles a second.</summary>
    public float emissionRate { get; set; } = 10;

    public List<ParticleBurst> bursts { get; set; } = [];

    public ParticleShape shape { get; set; } = ParticleShape.Cone;

    public float shapeRadius { get; set; } = 0.3f;

    /// <summary>The angle between a cone's axis and its side, in degrees.</summary>
    public float shapeAngle { get; set; } = 25;

    public Vector3 shapeSize { get; set; } = Vector3.one;

    /// <summary>Whether particles move along with the object.</summary>
    public bool movesAlong { get; set; }

    // Initial values

    public FloatRange startLifetime { get; set; } = 1;

    public FloatRange startSpeed { get; set; } = 3;

    public FloatRange startSize { get; set; } = 0.3f;

    /// <summary>In degrees.</summary>
    public FloatRange startRotation { get; set; }

    /// <summary>Degrees a second.</summary>
    public FloatRange rotationSpeed { get; set; }

    public Color startColor { get; set; } = Color.white;

    /// <summary>When set, each particle gets a color between this and the start color.</summary>
    public Color? startColor2 { get; set; }

    // Changes during the particles' lifetime; unless their size or color is animated, they shrink at the end

    /// <summary>The downward acceleration, in units per second squared.</summary>
    public float gravity { get; set; }

    /// <summary>How fast particles slow down: the loss of speed per second, as a fraction of their current speed.</summary>
    public float drag { get; set; }

    public AnimationCurve? sizeOverLifetime { get; set; }

    public Gradient? colorOverLifetime { get; set; }

    // Appearance

    public ParticleLook look { get; set; }

    /// <summary>Whether the colors of flat particles are added to the background, as for fire. With a material, its blend mode counts instead.</summary>
    public bool additive { get; set; }

    public bool isPlaying { get; private set; }

    /// <summary>Whether more particles are to be emitted; a pause doesn't change it.</summary>
    public bool isEmitting { get; private set; }

    /// <summary>Also true while it is paused.</summary>
    public bool isStopped => !isPlaying;

    public int particleCount => _count;

    /// <summary>Seconds since the start or the last repetition.</summary>
    public float time { get; private set; }

    public override Bounds bounds
    {
        get
        {
            var result = new Bounds(transform.position, Vector3.zero);
            for (var i = 0; i < _count; i++)
            {
                result.Encapsulate(ToWorldPosition(_particles[i].position));
            }
            result.Expand(startSize.max * 2);
            return result;
        }
    }

    internal override bool usesDrawList => look < ParticleLook.Ball;

    /// <summary>Starts from the beginning, or continues after a pause; with children, so do the systems of all objects below this one.</summary>
    public void Play(bool withChildren = true)
    {
        foreach (var system in GetSystems(withChildren))
        {
            if (!system.isEmitting)
            {
                system.time = StartTime - system.startDelay;
                system._pendingParticles = 0;
            }
            (system.isPlaying, system.isEmitting) = (true, true);
        }
    }

    /// <summary>Emits no more particles; existing ones live to their end.</summary>
    public void Stop(bool withChildren = true)
    {
        foreach (var system in GetSystems(withChildren))
        {
            (system.isEmitting, system.isPlaying) = (false, system._count > 0);
        }
    }

    public void Pause(bool withChildren = true)
    {
        foreach (var system in GetSystems(withChildren))
        {
            system.isPlaying = false;
        }
    }

    public void Clear(bool withChildren = true)
    {
        foreach (var system in GetSystems(withChildren))
        {
            system._count = 0;
        }
    }

    /// <summary>Emits a number of particles at once, whether it is playing or not.</summary>
    public void Emit(int count)
    {
        for (var i = 0; i < count && _count < maxParticles; i++)
        {
            if (_count == _particles.Length)
            {
                Array.Resize(ref _particles, _count * 2);
            }
            _particles[_count++] = CreateParticle();
        }
        isPlaying = true;
    }

    public bool IsAlive(bool withChildren = true)
    {
        foreach (var system in GetSystems(withChildren))
        {
            if (system._count > 0 || system.isEmitting)
            {
                return true;
            }
        }
        return false;
    }

    void IAnimatedRenderer.Tick(float seconds)
    {
        if (!isPlaying)
        {
            return;
        }
        Move(seconds);
        if (isEmitting)
        {
            EmitContinuously(seconds);
        }
        else if (_count == 0)
        {
            isPlaying = false;
            if (destroyWhenDone && !IsAlive())
            {
                Destroy(gameObject);
            }
        }
    }

    internal override void AddMeshes(MeshBatches meshes)
    {
        for (var i = 0; i < _count; i++)
        {
            ref readonly var particle = ref _particles[i];
            var (size, color) = GetAppearance(particle);
            var rotation = look == ParticleLook.Cube ? Quaternion.Euler(particle.angle, particle.angle * 0.7f, 0) : Quaternion.identity;
            var item = CreateInstance(Matrix4x4.TRS(ToWorldPosition(particle.position), rotation, Vector3.one));
            var half = size / 2;
            // An outline of constant width would turn shrinking particles into dark dots.
            item.outlineWidth = MathF.Min(outlineWidth, half * meshes.pixelsPerUnit / 2);
            item.shape = look == ParticleLook.Cube ? new(half * 0.75f, half * 0.75f, half * 0.75f, half * 0.25f) : new(0, 0, 0, half);
            item.color = color;
            meshes.Add(ShapeMeshes.GetMesh(ShapeKind.Box, half * meshes.pixelsPerUnit), this, item);
        }
    }

    internal override void Draw(DrawList list, in CameraView view)
    {
        var uv = look == ParticleLook.Picture ? new Rect(0, 0, 1, 1) : ParticleAtlas.GetRect(look);
        var texture = look == ParticleLook.Picture ? sharedMaterial?.mainTexture : ParticleAtlas.texture;
        var material = sharedMaterial == null && additive ? Material.additive : sharedMaterial;
        for (var i = 0; i < _count; i++)
        {
            ref readonly var particle = ref _particles[i];
            var (size, color) = GetAppearance(particle);
            var position = ToWorldPosition(particle.position);
            var (x, y) = (Vector3.Dot(particle.velocity, view.Right), Vector3.Dot(particle.velocity, view.Up));
            var angle = look == ParticleLook.Spark ? MathF.Atan2(y, x) : particle.angle * Mathf.Deg2Rad;
            var (sin, cos) = MathF.SinCos(angle);
            var along = (view.Right * cos + view.Up * sin) * (size / 2);
            var across = (view.Up * cos - view.Right * sin) * (size / 2);
            list.AddQuad(
                texture, position - along - across, position - along + across, position + along + across, position + along - across, uv, color, material);
        }
    }

    private protected override void OnActivated()
    {
        base.OnActivated();
        _random.InitState(randomSeed != 0 ? randomSeed : RenderModule.current.NextSeed());
        if (playOnAwake)
        {
            Play(false);
        }
    }

    private protected override void OnDeactivated()
    {
        base.OnDeactivated();
        _count = 0;
        (isPlaying, isEmitting) = (false, false);
    }

    private ParticleSystem[] GetSystems(bool withChildren) => withChildren ? GetComponentsInChildren<ParticleSystem>(true) : [this];

    private Vector3 ToWorldPosition(Vector3 position) => movesAlong ? transform.worldMatrix.MultiplyPoint3x4(position) : position;

    private void Move(float seconds)
    {
        var dragFactor = MathF.Max(0, 1 - drag * seconds);
        for (var i = 0; i < _count; i++)
        {
            ref var particle = ref _particles[i];
            particle.age += seconds;
            if (particle.age >= particle.lifetime)
            {
                particle = _particles[--_count];
                i--;
                continue;
            }
            particle.velocity.y -= gravity * seconds;
            particle.velocity *= dragFactor;
            particle.position += particle.velocity * seconds;
            particle.angle += particle.angularSpeed * seconds;
        }
    }

    private void EmitContinuously(float seconds)
    {
        var (from, to) = (time, time + seconds);
        time = to;
        if (to >= 0)
        {
            _pendingParticles += emissionRate * MathF.Min(seconds, to);
            var count = (int)_pendingParticles;
            _pendingParticles -= count;
            Emit(count);
            EmitBursts(from, MathF.Min(to, duration));
        }
        if (to >= duration)
        {
            isEmitting = loop;
            time = loop ? to - duration : to;
            if (loop)
            {
                EmitBursts(StartTime, time);
            }
        }
    }

    private void EmitBursts(float from, float to)
    {
        foreach (var burst in bursts)
        {
            for (var i = 0; i < burst.cycles; i++)
            {
                var burstTime = burst.time + i * burst.interval;
                if (burstTime > from && burstTime <= to)
                {
                    Emit((int)MathF.Round(burst.count.Pick(_random)));
                }
            }
        }
    }

    private Particle CreateParticle()
    {
        var (position, direction) = GetStartPoint();
        if (!movesAlong)
        {
            position = transform.TransformPoint(position);
            direction = transform.TransformDirection(direction);
        }
        return new Particle
        {
            position = position,
            velocity = direction * startSpeed.Pick(_random),
            lifetime = MathF.Max(0.01f, startLifetime.Pick(_random)),
            size = startSize.Pick(_random),
            angle = startRotation.Pick(_random),
            angularSpeed = rotationSpeed.Pick(_random),
            color = startColor2 is { } other ? Color.Lerp(startColor, other, _random.value) : startColor,
        };
    }

    private (Vector3 Position, Vector3 Direction) GetStartPoint()
    {
        switch (shape)
        {
            case ParticleShape.Sphere:
                var spherePoint = _random.insideUnitSphere;
                return (spherePoint * shapeRadius, spherePoint.normalized);
            case ParticleShape.Circle:
                var circlePoint = _random.insideUnitCircle;
                var direction = new Vector3(0, circlePoint.y, circlePoint.x);
                return (direction * shapeRadius, direction.normalized);
            case ParticleShape.Box:
                return (Vector3.Scale(new Vector3(_random.value - 0.5f, _random.value - 0.5f, _random.value - 0.5f), shapeSize), Vector3.forward);
            default:
                var diskPoint = _random.insideUnitCircle;
                var coneSpread = MathF.Tan(Math.Clamp(shapeAngle, 0, 89) * Mathf.Deg2Rad);
                return (new Vector3(diskPoint.x, diskPoint.y, 0) * shapeRadius, new Vector3(diskPoint.x * coneSpread, diskPoint.y * coneSpread, 1).normalized);
        }
    }

    private (float Size, Color32 Color) GetAppearance(in Particle particle)
    {
        var lifeFraction = particle.age / particle.lifetime;
        var color = colorOverLifetime is { } colors ? particle.color * colors.Evaluate(lifeFraction) : (Color)particle.color;
        var sizeFactor = sizeOverLifetime?.Evaluate(lifeFraction) ?? (colorOverLifetime is null ? MathF.Min(1, (1 - lifeFraction) / ShrinkFraction) : 1);
        return (particle.size * sizeFactor, Tint(color));
    }
}
