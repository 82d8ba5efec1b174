namespace Client.MapObjects;

/// <summary>A body that is pushed from stop to stop.</summary>
public sealed class MoveCmdWithPosition : RingMover
{
    /// <summary>The acceleration towards each stop.</summary>
    public float[] forceMultiplier = [];

    /// <summary>How the push towards each stop changes over its time; without one it stays the same.</summary>
    public AnimationCurve?[] curves = [];

    /// <summary>Without it the way ends before the last stop, which is only where it begins.</summary>
    public bool loop = true;

    private Rigidbody? _rig;

    protected override float Nearness => 0.3f;

    protected override bool HasEnded => !loop && currentIndex + 1 >= positions.Length;

    protected override void OnAwake()
    {
        base.OnAwake();
        _rig = GetComponent<Rigidbody>();
    }

    protected override void MoveTowards(Vector3 from, Vector3 to)
    {
        if (_rig == null || currentIndex >= forceMultiplier.Length)
        {
            return;
        }
        var strength = currentIndex < curves.Length && curves[currentIndex] is { } curve ? curve.Evaluate(time / times[currentIndex]) : 1;
        _rig.AddForce((to - transform.position).normalized * (forceMultiplier[currentIndex] * strength), ForceMode.Acceleration);
    }

    protected override void PlaceAt(Vector3 start, bool isLate)
    {
        if (_rig == null || !isLate && (_rig.isKinematic || Vector3.Distance(transform.position, start) < Nearness))
        {
            return;
        }
        // The switch takes away its speed too.
        _rig.isKinematic = true;
        transform.position = start;
        _rig.isKinematic = false;
    }
}
