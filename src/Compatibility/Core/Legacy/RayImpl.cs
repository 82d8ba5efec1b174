/*
 * Holds a Ray struct in a class, so that code sharing one object sees the same changes. The
 * constructors fill the struct, and the properties and GetPoint work on it directly.
 */
namespace Client.Core.Legacy;

/// <summary>A ray as an object. With two numbers in place of three it runs in the plane z = 0.</summary>
public sealed class RayImpl
{
    /// <summary>
    /// Has to stay a writable field, since the setters below change the struct in place.
    /// </summary>
    internal Ray impl;

    public RayImpl()
    {
    }

    public RayImpl(float x, float y, float z, float directionX, float directionY, float directionZ) =>
        impl = new Ray(new Vector3(x, y, z), new Vector3(directionX, directionY, directionZ));

    /// <summary>
    /// For example, (1, 2, 0, 1) starts at (1, 2, 0) with direction (0, 1, 0).
    /// </summary>
    public RayImpl(float x, float y, float directionX, float directionY) : this(x, y, 0, directionX, directionY, 0)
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

    public static RayImpl Create(float x, float y, float z, float directionX, float directionY, float directionZ) =>
        new(x, y, z, directionX, directionY, directionZ);

    public static RayImpl Create(float x, float y, float directionX, float directionY) => new(x, y, directionX, directionY);

    public Vector3 GetPoint(float distance) => impl.GetPoint(distance);
}
