/*
 * Shared base of the physics tests. The host starts with the test instance and ends in Dispose, so
 * objects must be created in between. Derived tests build a scene with the static helpers, advance
 * it with RunSteps and may read what a ContactLogger has recorded.
 */
namespace EngineApi.Tests.PhysicsTests;

/// <summary>A running engine, and helpers for creating objects.</summary>
public abstract class PhysicsTest : IDisposable
{
    protected HeadlessHost Host { get; } = new();

    public void Dispose() => Host.Dispose();

    /// <summary>
    /// Frames last as long as a physics step, so the count given is also the number of steps.
    /// </summary>
    protected void RunSteps(int count) => Host.RunFrames(count, Time.fixedDeltaTime);

    protected static BoxCollider AddBox(Vector3 position, Vector3 size, string name = "box")
    {
        var box = new GameObject(name) { transform = { position = position } }.AddComponent<BoxCollider>();
        // Sets the size of the collider and leaves the transform's scale at 1, so children are not
        // stretched.
        box.size = size;
        return box;
    }

    /// <summary>A floor whose top is at y = 0.</summary>
    protected static BoxCollider AddFloor() => AddBox(new Vector3(0, -0.5f, 0), new Vector3(50, 1, 50), "floor");

    protected static Rigidbody AddBody<T>(Vector3 position, string name = "body") where T : Collider
    {
        var created = new GameObject(name) { transform = { position = position } };
        created.AddComponent<T>();
        return created.AddComponent<Rigidbody>();
    }

    /// <summary>
    /// The log grows with the callbacks, while speed, normal and point hold only the latest
    /// collision that began.
    /// </summary>
    protected sealed class ContactLogger : ScriptBehaviour
    {
        public List<string> Log { get; } = [];
        public float HitSpeed { get; private set; }
        public Vector3 Normal { get; private set; }
        public Vector3 Point { get; private set; }

        protected internal override void OnCollisionEnter(Collision collision)
        {
            Log.Add($"enter {collision.gameObject.name}");
            HitSpeed = collision.relativeVelocity.magnitude;
            Normal = collision.GetContact(0).normal;
            Point = collision.GetContact(0).point;
        }

        protected internal override void OnCollisionExit(Collision collision) => Log.Add($"exit {collision.gameObject.name}");

        protected internal override void OnTriggerEnter(Collider other) => Log.Add($"in {other.name}");

        protected internal override void OnTriggerExit(Collider other) => Log.Add($"out {other.name}");
    }
}
