namespace EngineApi;

/// <summary>How a joint limits the movement along or about one axis.</summary>
public enum ConfigurableJointMotion
{
    Locked = 0,
    Limited = 1,
    Free = 2,
}
