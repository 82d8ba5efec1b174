using Jitter2.LinearMath;

namespace EngineApi;

/// <summary>The center of mass and the inertia of a body's colliders, as if all had the same density.</summary>
internal readonly record struct MassProperties(Vector3 Center, JSymmetricMatrix Inertia)
{
    /// <summary>For a body of a given mass. Triggers are ignored; a body without other colliders has the inertia of a small ball.</summary>
    public static MassProperties Of(List<Collider> parts, float bodyMass)
    {
        var (mass, center, inertia) = (0f, JVector.Zero, JSymmetricMatrix.Zero);
        foreach (var part in parts)
        {
            if (part.isTrigger)
            {
                continue;
            }
            foreach (var shape in part.shapes)
            {
                shape.CalculateMassInertia(out var shapeInertia, out var shapeCenter, out var shapeMass);
                mass += shapeMass;
                center += shapeMass * shapeCenter;
                inertia += shapeInertia;
            }
        }
        if (!(mass > 1e-9f) || !float.IsFinite(mass))
        {
            return new MassProperties(Vector3.zero, Ball(bodyMass));
        }
        center *= 1 / mass;
        inertia = (inertia - mass * (center.LengthSquared() * JSymmetricMatrix.Identity - JSymmetricMatrix.Outer(center))) * (bodyMass / mass);
        return new MassProperties(center.ToEngine(), inertia.Determinant() > 1e-18f ? inertia : Ball(bodyMass));
    }

    private static JSymmetricMatrix Ball(float mass) => JSymmetricMatrix.Identity * (0.1f * mass);
}
