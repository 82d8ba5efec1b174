namespace EngineApi;

/// <summary>What a force's numbers mean. The numbers of the members also travel between players.</summary>
public enum ForceMode
{
    /// <summary>A force that acts for the length of one physics step.</summary>
    Force = 0,

    /// <summary>A push at once; heavy bodies take less speed from it.</summary>
    Impulse = 1,

    /// <summary>A change of speed at once, whatever the mass.</summary>
    VelocityChange = 2,

    /// <summary>An acceleration for the length of one physics step, whatever the mass.</summary>
    Acceleration = 5,
}
