namespace EngineApi;

/// <summary>Where particles come from, and so where they fly to.</summary>
public enum ParticleShape
{
    /// <summary>From within a ball, outwards.</summary>
    Sphere,

    /// <summary>From a disc, along the object's forward axis and spread by an angle.</summary>
    Cone,

    /// <summary>From within a box, forward.</summary>
    Box,

    /// <summary>From within a disc in the plane of the side view, outwards.</summary>
    Circle,
}
