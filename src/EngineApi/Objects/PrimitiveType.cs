/*
 * Selects the shape, size and collider that Primitives.Create gives an object.
 */
namespace EngineApi;

public enum PrimitiveType
{
    Sphere = 0,
    Capsule = 1,
    Cylinder = 2,
    Cube = 3,
    Plane = 4,
    Quad = 5,
}
