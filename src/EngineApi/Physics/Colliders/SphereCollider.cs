/*
 * Turns a center and radius in the object's own space into one library sphere placed within the
 * body.
 */
using Jitter2.Collision.Shapes;

namespace EngineApi;

/// <summary>A sphere; on an unevenly scaled object it uses the largest scale.</summary>
public sealed class SphereCollider : Collider
{
    private Vector3 _center;
    private float _radius = 0.5f;

    public Vector3 center
    {
        get => _center;
        set => Set(ref _center, value);
    }

    public float radius
    {
        get => _radius;
        set => Set(ref _radius, value);
    }

    private protected override void CreateShapes(Vector3 scale, Vector3 position, Quaternion rotation, List<RigidBodyShape> into)
    {
        var largest = Math.Max(Math.Abs(scale.x), Math.Max(Math.Abs(scale.y), Math.Abs(scale.z)));
        // A radius of 0.5 at scale (1, -3, 2) gives 1.5. The lower bound keeps the sphere from
        // shrinking to nothing at radius or scale 0.
        var shape = new SphereShape(Math.Max(Math.Abs(_radius) * largest, 0.0005f));
        into.Add(new PlacedShape(this, shape, position + rotation * Vector3.Scale(_center, scale), Quaternion.identity));
    }
}
