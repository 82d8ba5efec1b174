/*
 * Wraps a box in a reference type, so that holders of the same instance see each other's changes.
 * Properties and queries pass straight through to the wrapped value, and the overloads with plain
 * numbers build the vectors for it. Rays come wrapped as well, as RayImpl.
 */
namespace Client.Core.Legacy;

/// <summary><see cref="Bounds"/> as a class. Created from x and y only, it lies around z = 0 and has a little depth.</summary>
public sealed record BoundsImpl
{
    private const float DEFAULT_Z = 0.1f;

    /// <summary>
    /// As the only field of a record, it decides equality: two instances with equal boxes are
    /// equal. Setters change it in place, so it can't be readonly.
    /// </summary>
    private Bounds _impl;

    public BoundsImpl()
    {
    }

    public BoundsImpl(float x, float y, float z, float sizeX, float sizeY, float sizeZ) =>
        _impl = new Bounds(new Vector3(x, y, z), new Vector3(sizeX, sizeY, sizeZ));

    /// <summary>
    /// For example, (1, 2, 4, 6) spans x from -1 to 3, y from -1 to 5 and z from -0.05 to 0.05,
    /// which includes the default z of Contains.
    /// </summary>
    public BoundsImpl(float x, float y, float sizeX, float sizeY) : this(x, y, 0, sizeX, sizeY, DEFAULT_Z)
    {
    }

    public Vector3 center
    {
        get => _impl.center;
        set => _impl.center = value;
    }

    public Vector3 extents
    {
        get => _impl.extents;
        set => _impl.extents = value;
    }

    public Vector3 size
    {
        get => _impl.size;
        set => _impl.size = value;
    }

    public Vector3 min
    {
        get => _impl.min;
        set => _impl.min = value;
    }

    public Vector3 max
    {
        get => _impl.max;
        set => _impl.max = value;
    }

    public static BoundsImpl Create() => new();

    public static BoundsImpl Create(float x, float y, float z, float sizeX, float sizeY, float sizeZ) => new(x, y, z, sizeX, sizeY, sizeZ);

    public static BoundsImpl Create(float x, float y, float sizeX, float sizeY) => new(x, y, sizeX, sizeY);

    public bool Contains(float x, float y, float z = 0) => _impl.Contains(new Vector3(x, y, z));

    public bool IntersectRayImpl(RayImpl ray) => _impl.IntersectRay(ray.impl);

    public bool IntersectRayImpl(RayImpl ray, out float distance) => _impl.IntersectRay(ray.impl, out distance);

    public bool Intersects(BoundsImpl other) => _impl.Intersects(other._impl);

    public float SqrDistance(float x, float y, float z) => _impl.SqrDistance(new Vector3(x, y, z));
}
