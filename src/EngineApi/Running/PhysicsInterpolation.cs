namespace EngineApi;

/// <summary>
/// Interpolates objects that move in physics steps between their last two poses, so that they move smoothly at any frame rate. Game rules
/// never see the interpolated poses.
/// </summary>
internal sealed class PhysicsInterpolation
{
    private readonly List<Track> _tracks = [];
    private readonly List<Follower> _followers = [];

    /// <summary>An object that moves in physics steps, with its pose before the last step. While it is drawn in another pose, also its actual one.</summary>
    private struct Track
    {
        public Transform target;
        public Vector3 lastPosition;
        public Quaternion lastRotation;
        public Vector3 actualPosition;
        public Quaternion actualRotation;

        public readonly (Vector3 Position, Quaternion Rotation) Interpolate(float amount)
        {
            var (position, rotation) = (target.localPosition, target.localRotation);
            // A jump over a large distance is a teleport, not a movement.
            if ((position - lastPosition).sqrMagnitude >= 9)
            {
                return (position, rotation);
            }
            // Between equal rotations, rounding would turn a resting camera a little, and all that it shows would be drawn again.
            return (Vector3.LerpUnclamped(lastPosition, position, amount),
                rotation.Equals(lastRotation) ? rotation : Quaternion.SlerpUnclamped(lastRotation, rotation, amount));
        }
    }

    /// <summary>An object that is drawn at an unchanged offset from another one, its leader.</summary>
    private struct Follower
    {
        public Transform target;
        public Transform leader;
        public bool isMoved;
        public Vector3 actualPosition;
        public Vector3 offset;
    }

    public void Add(Transform target)
    {
        _tracks.Add(new Track
        {
            target = target,
            lastPosition = target.localPosition,
            lastRotation = target.localRotation,
        });
    }

    public void Remove(Transform target)
    {
        var i = _tracks.FindIndex(track => ReferenceEquals(track.target, target));
        _tracks[i] = _tracks[^1];
        _tracks.RemoveAt(_tracks.Count - 1);
    }

    public void SetLeader(Transform target, Transform? leader)
    {
        _followers.RemoveAll(follower => ReferenceEquals(follower.target, target));
        if (leader is not null)
        {
            _followers.Add(new Follower { target = target, leader = leader });
        }
    }

    /// <summary>Called at the start of a physics step: stores the poses before it.</summary>
    public void StorePoses()
    {
        foreach (ref var track in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_tracks))
        {
            track.lastPosition = track.target.localPosition;
            track.lastRotation = track.target.localRotation;
        }
    }

    /// <summary>Moves all objects to the poses in which they are drawn. Call <see cref="Restore"/> after drawing.</summary>
    public void Blend(float amount)
    {
        var followers = System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_followers);
        foreach (ref var follower in followers)
        {
            follower.isMoved = follower.target.gameObject.activeInHierarchy && follower.leader.Alive() is not null;
            if (follower.isMoved)
            {
                (follower.actualPosition, follower.offset) = (follower.target.localPosition, follower.target.position - follower.leader.position);
            }
        }
        foreach (ref var track in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_tracks))
        {
            track.actualPosition = track.target.localPosition;
            track.actualRotation = track.target.localRotation;
            var (position, rotation) = track.Interpolate(amount);
            track.target.SetPoseSilently(position, rotation);
        }
        foreach (ref var follower in followers)
        {
            if (follower.isMoved)
            {
                var drawnPosition = follower.leader.position + follower.offset;
                follower.target.SetPoseSilently(follower.target.parent?.InverseTransformPoint(drawnPosition) ?? drawnPosition, follower.target.localRotation);
            }
        }
    }

    /// <summary>The position and rotation with which an object will be drawn, if neither it nor a parent has a leader.</summary>
    public (Vector3 Position, Quaternion Rotation) GetDrawnPose(Transform target, float amount)
    {
        var (drawnPosition, drawnRotation) = (Vector3.zero, Quaternion.identity);
        for (var at = target; at is not null; at = at.parent)
        {
            var (position, rotation) = at.isSmoothed ? FindPose(at, amount) : (at.localPosition, at.localRotation);
            (drawnPosition, drawnRotation) = (position + rotation * Vector3.Scale(at.localScale, drawnPosition), rotation * drawnRotation);
        }
        return (drawnPosition, drawnRotation);
    }

    public void Restore()
    {
        foreach (ref var follower in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_followers))
        {
            if (follower.isMoved)
            {
                follower.target.SetPoseSilently(follower.actualPosition, follower.target.localRotation);
            }
        }
        foreach (ref var track in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_tracks))
        {
            track.target.SetPoseSilently(track.actualPosition, track.actualRotation);
        }
    }

    /// <summary>Without any allocation, since it may be called in each frame.</summary>
    private (Vector3 Position, Quaternion Rotation) FindPose(Transform target, float amount)
    {
        var i = 0;
        while (!ReferenceEquals(_tracks[i].target, target))
        {
            i++;
        }
        return _tracks[i].Interpolate(amount);
    }
}
