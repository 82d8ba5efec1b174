namespace EngineApi;

/// <summary>Whose axes a movement follows.</summary>
public enum Space
{
    World = 0,
    Self = 1,
}
