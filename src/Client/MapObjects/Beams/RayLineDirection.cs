namespace Client.MapObjects;

/// <summary>Which way a beam shines, seen from its emitter.</summary>
public enum RayLineDirection
{
    Down = -1,
    Up = 1,
}
