namespace Client.MapObjects;

/// <summary>The direction of a beam, relative to its emitter.</summary>
public enum RayLineDirection
{
    Down = -1,
    Up = 1,
}
