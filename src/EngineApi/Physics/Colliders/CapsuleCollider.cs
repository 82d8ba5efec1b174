/*
 * Gives the physics one capsule along a chosen local axis, or a sphere when the height leaves no
 * room for a cylinder.
 */
using Jitter2.Collision.Shapes;

namespace EngineApi;

/// <summary>A cylinder with round ends.</summary>
public sealed class CapsuleCollider : Collider
{
    private Vector3 _center;
    private float _radius = 0.5f;
    private float _height = 2;
    private int _direction = 1;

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

    /// <summary>The length, including the round ends.</summary>
    public float height
    {
        get => _height;
        set => Set(ref _height, value);
    }

    /// <summary>The axis between the round ends: 0 is x, 1 is y, 2 is z.</summary>
    public int direction
    {
        get => _direction;
        set => Set(ref _direction, Math.Clamp(value, 0, 2));
    }

    private protected override void CreateShapes(Vector3 scale, Vector3 position, Quaternion rotation, List<RigidBodyShape> into)
    {
        // A capsule stays round, so the larger scale across the axis counts: with direction 1 and
        // scale (1, 5, 3) it is 3.
        var radiusScale = Math.Max(Math.Abs(scale[(_direction + 1) % 3]), Math.Abs(scale[(_direction + 2) % 3]));
        var scaledRadius = Math.Max(Math.Abs(_radius) * radiusScale, 0.0005f);
        // Height 2 and radius 0.5 at scale 1 leave a cylinder of 1; height 1 leaves 0 and gives a
        // sphere.
        var cylinderLength = Math.Abs(_height * scale[_direction]) - 2 * scaledRadius;
        RigidBodyShape shape = cylinderLength > 0.0001f ? new CapsuleShape(scaledRadius, cylinderLength) : new SphereShape(scaledRadius);
        // The library's capsule lies along y, so it is turned onto x or z.
        var axisRotation = _direction switch
        {
            0 => Quaternion.AngleAxis(-90, Vector3.forward),
            2 => Quaternion.AngleAxis(90, Vector3.right),
            _ => Quaternion.identity,
        };
        // The axis rotation comes last in the product to turn only the shape, not the center's
        // offset.
        into.Add(new PlacedShape(this, shape, position + rotation * Vector3.Scale(_center, scale), rotation * axisRotation));
    }
}
