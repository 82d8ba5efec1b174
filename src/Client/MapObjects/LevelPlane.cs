namespace Client.MapObjects;

/// <summary>
/// The axes of objects that turn in the plane of a level. Before they turn, their own x axis points to the left of the screen, y up, z towards the viewer.
/// </summary>
public static class LevelPlane
{
    /// <summary>The rotation of such an object, turned by the given degrees.</summary>
    public static Quaternion GetRotation(float degrees) => Quaternion.Euler(0, 270, degrees);

    /// <summary>The object's axis that runs along the level, regardless of its facing.</summary>
    public static Vector3 GetLevelAxis(Transform target) => MathF.Abs(target.forward.x) > 0.7f ? target.right : target.forward;

    /// <summary>The axis about which the object turns in that plane; towards the viewer, unless the object stands the other way round.</summary>
    public static Vector3 GetDepthAxis(Transform target) => MathF.Abs(target.forward.x) > 0.7f ? target.forward : -target.right;
}
