namespace EngineApi;

/// <summary>How the volume of a sound decreases with the distance.</summary>
public enum AudioRolloffMode
{
    /// <summary>As in nature: half as loud at twice the <see cref="AudioSource.minDistance"/>.</summary>
    Logarithmic,

    /// <summary>Evenly, from the <see cref="AudioSource.minDistance"/> to silence at the <see cref="AudioSource.maxDistance"/>.</summary>
    Linear,

    /// <summary>By the source's own curve.</summary>
    Custom,
}
