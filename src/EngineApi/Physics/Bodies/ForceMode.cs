namespace EngineApi;

/// <summary>How the numbers of a force are applied. The enumeration's values are also sent to other players.</summary>
public enum ForceMode
{
    /// <summary>A force that acts for one physics step.</summary>
    Force = 0,

    /// <summary>An immediate push, which changes the velocity of heavy bodies less.</summary>
    Impulse = 1,

    /// <summary>An immediate change of velocity, whatever the mass.</summary>
    VelocityChange = 2,

    /// <summary>An acceleration for one physics step, whatever the mass.</summary>
    Acceleration = 5,
}
