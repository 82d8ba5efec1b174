namespace Client.MapObjects;

/// <summary>
/// Things that turn in the plane of a level are built as one would draw them: x along the level to the left of the picture, y up, z towards
/// the viewer.
/// </summary>
public static class LevelPlane
{
    /// <summary>The rotation of such a thing that is turned by so many degrees.</summary>
    public static Quaternion Turned(float degrees) => Quaternion.Euler(0, 270, degrees);

    /// <summary>The direction along the level in which an object lies, however it faces otherwise.</summary>
    public static Vector3 Along(Transform thing) => MathF.Abs(thing.forward.x) > 0.7f ? thing.right : thing.forward;

    /// <summary>The axis about which it turns in the plane of the level; towards the viewer, unless it stands the other way round.</summary>
    public static Vector3 Across(Transform thing) => MathF.Abs(thing.forward.x) > 0.7f ? thing.forward : -thing.right;
}
