/*
 * Gives the physics one box built from a local center and size, rebuilt through CreateShapes after
 * either changes.
 */
using Jitter2.Collision.Shapes;

namespace EngineApi;

public sealed class BoxCollider : Collider
{
    private Vector3 _center;
    private Vector3 _size = Vector3.one;

    public Vector3 center
    {
        get => _center;
        set => Set(ref _center, value);
    }

    public Vector3 size
    {
        get => _size;
        set => Set(ref _size, value);
    }

    private protected override void CreateShapes(Vector3 scale, Vector3 position, Quaternion rotation, List<RigidBodyShape> into)
    {
        var sides = Vector3.Scale(_size, scale);
        // A side of length 0 would leave the shape without any volume.
        var shape = new BoxShape(
            Math.Max(Math.Abs(sides.x), 0.001f),
            Math.Max(Math.Abs(sides.y), 0.001f),
            Math.Max(Math.Abs(sides.z), 0.001f));
        // The center is scaled before it is turned: at scale 2, a center of (1, 0, 0) lies 2 units
        // along the object's own x axis.
        into.Add(new PlacedShape(this, shape, position + rotation * Vector3.Scale(_center, scale), rotation));
    }
}
