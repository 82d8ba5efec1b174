namespace EngineApi;

/// <summary>Whether a joint that was torn apart is put right with force.</summary>
public enum JointProjectionMode
{
    None = 0,
    PositionAndRotation = 1,
}
