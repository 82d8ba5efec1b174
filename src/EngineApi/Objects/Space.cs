namespace EngineApi;

/// <summary>Whether a movement follows the axes of the world or of the object.</summary>
public enum Space
{
    World = 0,
    Self = 1,
}
