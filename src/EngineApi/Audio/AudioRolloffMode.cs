namespace EngineApi;

/// <summary>How a sound fades with the distance.</summary>
public enum AudioRolloffMode
{
    /// <summary>As in nature: half as loud at twice the least distance.</summary>
    Logarithmic,

    /// <summary>Evenly, from the least distance to silence at the greatest.</summary>
    Linear,

    /// <summary>By the source's own curve.</summary>
    Custom,
}
