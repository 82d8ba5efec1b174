namespace EngineApi;

/// <summary>Whether a joint whose anchors were pulled apart is forced together again.</summary>
public enum JointProjectionMode
{
    None = 0,
    PositionAndRotation = 1,
}
