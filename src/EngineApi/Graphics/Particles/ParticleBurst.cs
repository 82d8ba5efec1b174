namespace EngineApi;

/// <summary>Many particles that are emitted at once.</summary>
[Serializable]
public sealed class ParticleBurst
{
    /// <summary>Seconds after the start of the particle system, and of each of its loops.</summary>
    public float time { get; set; }

    public FloatRange count { get; set; } = 10;

    /// <summary>How many times the burst happens, and the seconds in between.</summary>
    public int cycles { get; set; } = 1;

    public float interval { get; set; } = 0.1f;
}
