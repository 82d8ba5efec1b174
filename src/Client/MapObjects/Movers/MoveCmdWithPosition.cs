using Client.Multiplayer;

namespace Client.MapObjects;

/// <summary>
/// A rigid body that is pushed from stop to stop. Collisions and passengers slow it down differently on each client, so all clients except the host
/// correct its velocity by the host's poses.
/// </summary>
public sealed class MoveCmdWithPosition : RouteMover
{
    /// <summary>How much each of the host's poses corrects the speed, from 0 to 1.</summary>
    private const float PoseCorrectionFactor = 0.3f;

    /// <summary>The additional speed for each unit of distance to the host's pose.</summary>
    private const float CatchUpRate = 4;

    /// <summary>The acceleration towards each stop.</summary>
    public float[] forceMultiplier = [];

    /// <summary>For each stop, how the push towards it changes over time; null keeps it constant.</summary>
    public AnimationCurve?[] curves = [];

    /// <summary>Whether it goes round again. If not, it ends at the second-to-last stop: the last one is where it has started.</summary>
    public bool loop = true;

    private Rigidbody? _body;
    private (Vector3 Position, double ReceivedAt)? _pose;

    protected override float ArrivalDistance => 0.3f;

    protected override bool HasEnded => !loop && currentIndex + 1 >= positions.Length;

    public override void SendNewTransform()
    {
        if (IBattleConnection.Live.IsNetwork)
        {
            RecordPose();
        }
    }

    public override void SyncNewTransform(Vector3 position, Vector3 up)
    {
        if (IsHost)
        {
            return;
        }
        if (_body != null && !_body.isKinematic && _pose is var (last, receivedAt))
        {
            // If poses were lost, more time has passed than the usual interval.
            var velocity = (position - last) / Math.Max(PoseBatch.Interval, (float)(Time.time - receivedAt));
            _body.velocity = Vector3.Lerp(_body.velocity, velocity + (position - transform.position) * CatchUpRate, PoseCorrectionFactor);
        }
        _pose = (position, Time.time);
    }

    protected override void OnAwake()
    {
        base.OnAwake();
        _body = GetComponent<Rigidbody>();
    }

    protected override void MoveTowards(Vector3 from, Vector3 to)
    {
        if (_body == null || currentIndex >= forceMultiplier.Length)
        {
            return;
        }
        var strength = currentIndex < curves.Length && curves[currentIndex] is { } curve ? curve.Evaluate(time / times[currentIndex]) : 1;
        _body.AddForce((to - transform.position).normalized * (forceMultiplier[currentIndex] * strength), ForceMode.Acceleration);
    }

    protected override void SnapTo(Vector3 start, bool hasJoinedLate)
    {
        if (_body == null || !hasJoinedLate && (_body.isKinematic || Vector3.Distance(transform.position, start) < ArrivalDistance))
        {
            return;
        }
        // Being kinematic for a moment also stops it.
        _body.isKinematic = true;
        transform.position = start;
        _body.isKinematic = false;
    }
}
