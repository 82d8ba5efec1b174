namespace EngineApi;

/// <summary>Where particles start, and in which direction.</summary>
public enum ParticleShape
{
    /// <summary>From within a ball, outwards.</summary>
    Sphere,

    /// <summary>From a disc, along the object's forward axis and spread by an angle.</summary>
    Cone,

    /// <summary>From within a box, forward.</summary>
    Box,

    /// <summary>From within a disc in the y-z plane, outwards.</summary>
    Circle,
}
