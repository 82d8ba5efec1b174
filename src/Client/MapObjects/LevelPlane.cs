namespace Client.MapObjects;

/// <summary>
/// Things that turn in the plane of a level are built as one would draw them: x along the level to the left of the picture, y up, z towards
/// the viewer.
/// </summary>
public static class LevelPlane
{
    /// <summary>The rotation of such a thing that is turned by so many degrees.</summary>
    public static Quaternion Turned(float degrees) => Quaternion.Euler(0, 270, degrees);
}
