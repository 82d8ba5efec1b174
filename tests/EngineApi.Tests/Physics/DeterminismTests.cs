/*
 * Checks two properties of the whole physics engine: equal input gives results equal to the last
 * bit, and a settled scene runs without allocating memory. Simulate builds, disturbs and partly
 * destroys a scene in a host of its own and reduces the poses to one number, so two runs can be
 * compared. The allocation test warms up first and measures afterwards.
 */
namespace EngineApi.Tests.PhysicsTests;

public sealed class DeterminismTests
{
    /// <summary>Simulates many objects, some of them joined, destroys a few on the way, and returns a checksum of the poses.</summary>
    private static ulong Simulate()
    {
        using var host = new HeadlessHost();
        var floor = new GameObject("floor") { transform = { position = new Vector3(0, -1, 0), localScale = new Vector3(30, 1, 30) } };
        floor.AddComponent<BoxCollider>();
        var bodies = new List<Rigidbody>();
        for (var i = 0; i < 60; i++)
        {
            var created = new GameObject("thing") { transform = { position = new Vector3(i % 3 * 0.4f, 1 + i * 0.7f, i % 5 * 0.3f) } };
            created.AddComponent((i % 3) switch { 0 => typeof(BoxCollider), 1 => typeof(SphereCollider), _ => typeof(CapsuleCollider) });
            bodies.Add(created.AddComponent<Rigidbody>());
            // Joins numbers 3, 7, 11 and so on to their predecessors, which makes 15 pairs.
            if (i % 4 == 3)
            {
                created.AddComponent<FixedJoint>().connectedBody = bodies[i - 1];
            }
        }
        for (var i = 0; i < 200; i++)
        {
            bodies[i % 60].AddForce(new Vector3(0, 300, 20));
            if (i % 20 == 19)
            {
                // Removes numbers 0, 3, 6 up to 27, some of which own a joint and some of which
                // are the connected body.
                Object.Destroy(bodies[i / 20 * 3].gameObject);
                // The last body takes the free place, so later forces and the checksum don't use a
                // destroyed one. It is never destroyed itself, as the indices end at 27.
                bodies[i / 20 * 3] = bodies[^1];
            }
            host.RunFrames(1, 0.02f);
        }
        var sum = 14695981039346656037UL;
        foreach (var body in bodies)
        {
            foreach (var number in new[] { body.position.x, body.position.y, body.position.z, body.rotation.x, body.rotation.w })
            {
                // Works on the raw bits, so even a difference in the last digit changes the sum,
                // and the order of bodies matters too.
                sum = (sum ^ BitConverter.SingleToUInt32Bits(number)) * 1099511628211;
            }
        }
        return sum;
    }

    [Fact]
    public void SameInputGivesIdenticalResults() => Assert.Equal(Simulate(), Simulate());

    [Fact]
    public void SteadyPhysicsDoesntAllocate()
    {
        using var host = new HeadlessHost();
        var floor = new GameObject("floor") { transform = { localScale = new Vector3(30, 1, 30) } };
        floor.AddComponent<BoxCollider>();
        for (var i = 0; i < 20; i++)
        {
            var created = new GameObject("thing") { transform = { position = new Vector3(0, 1 + i, 0) } };
            created.AddComponent<BoxCollider>();
            // Sleeping bodies would leave little to measure; awake ones keep their contacts and
            // callbacks going.
            created.AddComponent<Rigidbody>().canSleep = false;
            created.AddComponent<CollisionReader>();
        }
        // Lets the stack settle and buffers grow to their final size before measuring. The ray
        // below does the same for queries.
        host.RunFrames(400, 0.02f);
        var hits = new RaycastHit[4];
        Physics.RaycastNonAlloc(Vector3.up * 50, Vector3.down, hits);
        Assert.Equal(0, Allocations.Measure(() =>
        {
            for (var i = 0; i < 50; i++)
            {
                host.RunFrames(1, 0.02f);
                Physics.RaycastNonAlloc(Vector3.up * 50, Vector3.down, hits);
            }
        }));
    }

    private sealed class CollisionReader : ScriptBehaviour
    {
        private float _sum;

        /// <summary>
        /// Reads a contact, so that handing collisions to scripts is part of the measurement.
        /// </summary>
        protected internal override void OnCollisionStay(Collision collision) => _sum += collision.GetContact(0).point.y;
    }
}
