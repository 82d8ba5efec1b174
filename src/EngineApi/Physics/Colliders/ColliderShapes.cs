using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace EngineApi;

/// <summary>A shape of the physics library with a reference to its collider.</summary>
internal interface IColliderShape
{
    Collider collider { get; }
}

/// <summary>A convex shape at its pose within a body.</summary>
internal sealed class PlacedShape(Collider collider, RigidBodyShape shape, Vector3 position, Quaternion rotation)
    : TransformedShape(shape, position.ToJitter(), JMatrix.CreateFromQuaternion(rotation.ToJitter())), IColliderShape
{
    private readonly JQuaternion _rotation = rotation.ToJitter();
    private readonly float _radius = GetRadius(shape);

    public Collider collider { get; } = collider;

    /// <summary>Whether the two could touch within a number of seconds, however they rotate. Much cheaper than the exact test.</summary>
    public bool CanReach(PlacedShape other, float seconds)
    {
        const float Margin = 0.001f;
        ref var ownBody = ref RigidBody.Data;
        ref var otherBody = ref other.RigidBody.Data;
        var between = otherBody.Position - ownBody.Position;
        var relativeMovement = (otherBody.Velocity - ownBody.Velocity) * seconds;
        var length = relativeMovement.LengthSquared();
        if (length > 0)
        {
            between += relativeMovement * Math.Clamp(-(between * relativeMovement) / length, 0, 1);
        }
        var reach = _radius + Translation.Length() + other._radius + other.Translation.Length() + Margin;
        // Written so that NaN is left to the exact test.
        return !(between.LengthSquared() > reach * reach);
    }

    /// <summary>The radius of a sphere around the shape's own origin that contains all of it.</summary>
    private static float GetRadius(RigidBodyShape shape)
    {
        switch (shape)
        {
            case SphereShape ball:
                return ball.Radius;
            case CapsuleShape capsule:
                return capsule.Radius + capsule.Length * 0.5f;
            default:
                var box = shape.WorldBoundingBox;
                return JVector.Max(JVector.Abs(box.Min), JVector.Abs(box.Max)).Length();
        }
    }

    /// <summary>The exact test of the original shape; the general one of transformed shapes is slower and coarser.</summary>
    public override bool LocalRayCast(in JVector origin, in JVector direction, out JVector normal, out float lambda)
    {
        var hit = OriginalShape.LocalRayCast(
            JVector.ConjugatedTransform(origin - Translation, _rotation),
            JVector.ConjugatedTransform(direction, _rotation),
            out normal,
            out lambda);
        normal = JVector.Transform(normal, _rotation);
        return hit;
    }
}

/// <summary>One triangle of a mesh collider.</summary>
internal sealed class MeshTriangle(Collider collider, TriangleMesh mesh, int index) : TriangleShape(mesh, index), IColliderShape
{
    public Collider collider { get; } = collider;

    /// <summary>Calculated as for a thin sheet.</summary>
    public override void CalculateMassInertia(out JSymmetricMatrix inertia, out JVector com, out float mass)
    {
        const float Thickness = 0.02f;
        ref readonly var corners = ref Mesh.Indices[Index];
        var (a, b, c) = (Mesh.Vertices[corners.IndexA], Mesh.Vertices[corners.IndexB], Mesh.Vertices[corners.IndexC]);
        mass = ((b - a) % (c - a)).Length() * 0.5f * Thickness;
        com = (a + b + c) * (1 / 3f);
        // A triangle has the same inertia as three equal masses in the middle of its sides.
        inertia = (GetPointInertia((a + b) * 0.5f) + GetPointInertia((b + c) * 0.5f) + GetPointInertia((c + a) * 0.5f)) * (mass / 3);
    }

    private static JSymmetricMatrix GetPointInertia(JVector position) =>
        position.LengthSquared() * JSymmetricMatrix.Identity - JSymmetricMatrix.Outer(position);

    /// <summary>The library's own test misses the edges, so that a ray could slip through between two triangles.</summary>
    public override bool LocalRayCast(in JVector origin, in JVector direction, out JVector normal, out float lambda)
    {
        // Slightly below 0, so that a ray on an edge hits.
        const float MinCoordinate = -1e-5f;
        ref readonly var corners = ref Mesh.Indices[Index];
        var a = Mesh.Vertices[corners.IndexA];
        var (ab, ac) = (Mesh.Vertices[corners.IndexB] - a, Mesh.Vertices[corners.IndexC] - a);
        (normal, lambda) = (JVector.Zero, 0);
        var across = direction % ac;
        var facing = ab * across;
        // Rays only hit the front.
        if (facing <= 1e-12f)
        {
            return false;
        }
        var start = origin - a;
        var u = start * across / facing;
        var along = start % ab;
        var v = direction * along / facing;
        lambda = ac * along / facing;
        if (u < MinCoordinate || v < MinCoordinate || u + v > 1 - MinCoordinate || lambda < 0)
        {
            return false;
        }
        normal = JVector.Normalize(ab % ac);
        return true;
    }
}
