using Client.Links;

namespace Client.MapObjects;

/// <summary>
/// A body that is pushed from stop to stop. Whatever it bumps into, or whoever stands on it, holds it up on each machine in another way, so the others
/// steer theirs after the host's.
/// </summary>
public sealed class MoveCmdWithPosition : RingMover
{
    /// <summary>The part of its speed that each of the host's poses decides.</summary>
    private const float Obedience = 0.3f;

    /// <summary>The part of a gap that is to be closed in a second.</summary>
    private const float Haste = 4;

    /// <summary>The acceleration towards each stop.</summary>
    public float[] forceMultiplier = [];

    /// <summary>How the push towards each stop changes over its time; without one it stays the same.</summary>
    public AnimationCurve?[] curves = [];

    /// <summary>Without it the way ends before the last stop, which is only where it begins.</summary>
    public bool loop = true;

    private Rigidbody? _rig;
    private (Vector3 Position, double Heard)? _pose;

    protected override float Nearness => 0.3f;

    protected override bool HasEnded => !loop && currentIndex + 1 >= positions.Length;

    public override void SendNewTransform()
    {
        if (IBattleLink.Live.IsNetwork)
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
        if (_rig != null && !_rig.isKinematic && _pose is var (last, heard))
        {
            // Some poses are lost.
            var speed = (position - last) / Math.Max(PoseBatch.Pause, (float)(Time.time - heard));
            _rig.velocity = Vector3.Lerp(_rig.velocity, speed + (position - transform.position) * Haste, Obedience);
        }
        _pose = (position, Time.time);
    }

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
