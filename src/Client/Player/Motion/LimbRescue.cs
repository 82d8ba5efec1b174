namespace Client.Player;

/// <summary>
/// Keeps a character's joints together. If one is pulled open, its limb has got behind something: the limb is put back, and passes through objects until it is
/// in its place again.
/// </summary>
internal sealed class LimbRescue
{
    private const float StuckDistance = 0.025f;
    private const float TornDistance = 0.035f;
    private const float RestoredDistance = 0.01f;
    private const int CollisionFreeSteps = 5;

    private readonly Limb[] _limbs;

    public LimbRescue(Rigidbody hip, Rigidbody[] bodies)
    {
        var joints = bodies.SelectMany(static body => body.GetComponents<Joint>()).ToList();
        var limbs = new List<Limb>();
        // From the hip outwards: a limb that is put back takes along what hangs on it.
        for (var next = new Queue<Rigidbody>([hip]); next.TryDequeue(out var body);)
        {
            foreach (var joint in joints.Where(joint => ReferenceEquals(joint.connectedBody, body)))
            {
                limbs.Add(new Limb(joint));
                next.Enqueue(limbs[^1].Body);
            }
        }
        _limbs = [.. limbs];
    }

    /// <summary>Lets all limbs pass through objects for some physics steps.</summary>
    /// <param name="immediately">Already in the next physics step, not only after it.</param>
    public void DisableCollisions(int steps, bool immediately = false)
    {
        foreach (var limb in _limbs)
        {
            limb.CollisionFreeSteps = steps;
            limb.Body.detectCollisions &= !immediately;
        }
    }

    /// <summary>Called after each physics step.</summary>
    public void Run()
    {
        foreach (var limb in _limbs)
        {
            var gap = limb.Gap;
            var distance = gap.magnitude;
            if (distance > TornDistance)
            {
                limb.Body.position += gap;
                limb.Body.velocity = limb.Parent.velocity;
            }
            if (distance > StuckDistance)
            {
                limb.CollisionFreeSteps = CollisionFreeSteps;
            }
            else if (distance < RestoredDistance)
            {
                limb.CollisionFreeSteps = Math.Max(0, limb.CollisionFreeSteps - 1);
            }
            limb.Body.detectCollisions = limb.CollisionFreeSteps == 0 && (ReferenceEquals(limb.Parent, _limbs[0].Parent) || limb.Parent.detectCollisions);
        }
    }

    private sealed class Limb(Joint joint)
    {
        private readonly Joint _joint = joint;

        public Rigidbody Body { get; } = joint.GetComponent<Rigidbody>()!;

        public Rigidbody Parent { get; } = joint.connectedBody!;

        public int CollisionFreeSteps { get; set; }

        /// <summary>The vector from the limb's joint to where it belongs.</summary>
        public Vector3 Gap => Parent.transform.TransformPoint(_joint.connectedAnchor) - Body.transform.TransformPoint(_joint.anchor);
    }
}
