/*
 * Wraps the Ray struct in a class, so that holders of the same object see each other's changes to
 * origin and direction.
 */
namespace Client.Core.Older;

/// <summary>A ray as an object. With two numbers in place of three it runs in the plane z = 0.</summary>
public sealed class RayImpl
{
    /// <summary>
    /// A field, not a property, so the setters below change this ray and not a copy.
    /// </summary>
    internal Ray impl;

    public RayImpl()
    {
    }

    public RayImpl(float x, float y, float z, float wayX, float wayY, float wayZ) =>
        impl = new Ray(new Vector3(x, y, z), new Vector3(wayX, wayY, wayZ));

    /// <summary>
    /// The numbers 1, 2, 0, 5 give the origin (1, 2, 0) and the way (0, 5, 0).
    /// </summary>
    public RayImpl(float x, float y, float wayX, float wayY) : this(x, y, 0, wayX, wayY, 0)
    {
    }

    public Vector3 origin
    {
        get => impl.origin;
        set => impl.origin = value;
    }

    public Vector3 direction
    {
        get => impl.direction;
        set => impl.direction = value;
    }

    public static RayImpl Create() => new();

    public static RayImpl Create(float x, float y, float z, float wayX, float wayY, float wayZ) => new(x, y, z, wayX, wayY, wayZ);

    public static RayImpl Create(float x, float y, float wayX, float wayY) => new(x, y, wayX, wayY);

    public Vector3 GetPoint(float distance) => impl.GetPoint(distance);
}
