namespace EngineApi;

/// <summary>Whether a joint that was pulled apart closes faster than others.</summary>
public enum JointProjectionMode
{
    None = 0,
    PositionAndRotation = 1,
}
