/*
 * Builds a game object named after the requested type, gives it a ShapeRenderer set up from a
 * table of kind, size and rounding, and then adds a collider chosen by the same type. Under a
 * script sandbox it stops after the naming.
 */
namespace EngineApi;

/// <summary>Creates simple shapes with colliders, for scripts, tests and demo scenes.</summary>
internal static class Primitives
{
    public static GameObject Create(PrimitiveType type)
    {
        var created = new GameObject(type.ToString());
        if (Object.scriptContext.sandbox is not null)
        {
            // Plug-ins get an empty object: nothing of theirs may block players.
            return created;
        }
        // A value outside the enum takes the last arm and becomes a unit box, as Cube does.
        var shape = created.AddComponent<ShapeRenderer>();
        (shape.kind, shape.size, shape.rounding) = type switch
        {
            PrimitiveType.Sphere => (ShapeKind.Sphere, Vector3.one, 0f),
            PrimitiveType.Capsule => (ShapeKind.Capsule, new Vector3(1, 2, 1), 0f),
            PrimitiveType.Cylinder => (ShapeKind.Cylinder, new Vector3(1, 2, 1), 0.05f),
            PrimitiveType.Plane => (ShapeKind.Box, new Vector3(10, 0.02f, 10), 0f),
            PrimitiveType.Quad => (ShapeKind.Box, new Vector3(1, 1, 0.02f), 0f),
            _ => (ShapeKind.Box, Vector3.one, 0.05f),
        };
        AddCollider(created, type, shape.size);
        return created;
    }

    private static void AddCollider(GameObject created, PrimitiveType type, Vector3 size)
    {
        switch (type)
        {
            case PrimitiveType.Sphere:
                created.AddComponent<SphereCollider>();
                break;
            case PrimitiveType.Capsule or PrimitiveType.Cylinder:
                created.AddComponent<CapsuleCollider>();
                break;
            default:
                // Cube, Plane and Quad share this case, so the box needs the renderer's size: 10
                // by 0.02 by 10 for a Plane.
                created.AddComponent<BoxCollider>().size = size;
                break;
        }
    }
}
