/// <summary>
/// Measures physics steps with many touching and jointed bodies, and raycasts against boxes that
/// keep moving. The step benchmarks share MeasureInLevel, which builds the ground with AddBox and
/// the chains with AddChain, then lets them settle before it measures. The raycast benchmark has
/// its own grid of boxes and calls Cast directly, without running frames.
/// </summary>
internal static class PhysicsBench
{
    /// <summary>
    /// Reused by all casts, so they need no new array. Its length limits a cast to one hit.
    /// </summary>
    private static readonly RaycastHit[] s_hits = new RaycastHit[1];

    [Bench("physics step: 10 chains of 14 bodies on 300 boxes", 2, "ms")]
    private static double Step() => MeasureInLevel(host => Measure.Milliseconds(200, () => host.RunFrames(1, 0.02f)));

    [Bench("physics step: allocation", 0, "bytes")]
    private static double StepBytes() => MeasureInLevel(host => Measure.Bytes(200, () => host.RunFrames(1, 0.02f)));

    [Bench("8,000 raycasts between 350 moving boxes", 16, "ms")]
    private static double Rays()
    {
        using var host = new HeadlessHost();
        var boxes = new List<Transform>();
        for (var i = 0; i < 350; i++)
        {
            // A grid of 14 rows with 25 unit boxes each; a spacing of 2 leaves gaps of 1.
            boxes.Add(AddBox(new Vector3(0, i / 25 * 2, i % 25 * 2), Vector3.one));
        }
        // The first cast happens before the measurement, so one-time work isn't counted.
        Cast(Vector3.zero);
        return Measure.Milliseconds(1, () =>
        {
            foreach (var box in boxes)
            {
                // Moving a box before its rays makes the casts meet changed positions again and
                // again. In all there are 350 * 23 = 8,050 casts.
                box.position += Vector3.up;
                for (var i = 0; i < 23; i++)
                {
                    Cast(box.position + Vector3.up * i);
                }
            }
        });
    }

    /// <summary>
    /// The ray runs along x through the given point, from 15,000 before it to 15,000 behind it.
    /// </summary>
    private static void Cast(Vector3 from) => Physics.RaycastNonAlloc(from + Vector3.left * 15000, Vector3.right, s_hits, 30000);

    private static double MeasureInLevel(Func<HeadlessHost, double> measure)
    {
        using var host = new HeadlessHost();
        for (var i = 0; i < 300; i++)
        {
            // Three layers of 100 boxes, with small steps in height that make the ground uneven.
            // For example, i = 8 gives y = -3 + 0.1 = -2.9 and z = 2.
            AddBox(new Vector3(0, i % 3 * -1.5f + i % 7 * 0.1f, i / 3), new Vector3(4, 1, 1));
        }
        for (var i = 0; i < 10; i++)
        {
            AddChain(new Vector3(0, 3, 5 + i * 9));
        }
        // Simulates 12 seconds, so that the chains have fallen onto the boxes before the
        // measurement.
        host.RunFrames(600, 0.02f);
        return measure(host);
    }

    private static void AddChain(Vector3 start)
    {
        Rigidbody? previous = null;
        for (var i = 0; i < 14; i++)
        {
            var link = new GameObject { transform = { position = start + Vector3.forward * (i * 0.4f) } };
            link.AddComponent<CapsuleCollider>().radius = 0.1f;
            link.GetComponent<CapsuleCollider>()!.height = 0.4f;
            // Lays the capsule along z, the direction in which the chain extends.
            link.GetComponent<CapsuleCollider>()!.direction = 2;
            var body = link.AddComponent<Rigidbody>();
            // Bodies that came to rest could otherwise drop out of the simulation and make the
            // step look cheaper.
            body.canSleep = false;
            // The first link has no predecessor and so no joint. The anchor of the others is half
            // a link back, midway between two centres that are 0.4 apart.
            if (previous is not null)
            {
                var joint = link.AddComponent<ConeJoint>();
                (joint.connectedBody, joint.anchor, joint.axis) = (previous, Vector3.back * 0.2f, Vector3.forward);
            }
            previous = body;
        }
    }

    private static Transform AddBox(Vector3 position, Vector3 size)
    {
        var box = new GameObject { transform = { position = position } };
        box.AddComponent<BoxCollider>().size = size;
        return box.transform;
    }
}
