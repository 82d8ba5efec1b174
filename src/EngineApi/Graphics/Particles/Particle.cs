/*
 * Holds one particle's state; position and velocity are in world space unless its system's
 * movesAlong is set.
 */
namespace EngineApi;

internal struct Particle
{
    public Vector3 position;
    public Vector3 velocity;
    public float age;
    public float lifetime;
    public float size;
    public float angle;
    public float angularSpeed;
    public Color32 color;
}
