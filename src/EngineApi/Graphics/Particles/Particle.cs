namespace EngineApi;

internal struct Particle
{
    public Vector3 place;
    public Vector3 velocity;
    public float age;
    public float lifetime;
    public float size;
    public float angle;
    public float spin;
    public Color32 color;
}
