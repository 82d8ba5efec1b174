namespace EngineApi;

/// <summary>
/// Interpolates objects that move in physics steps between their last two poses, so that they move smoothly at any frame rate. Game rules
/// never see the interpolated poses.
/// </summary>
internal sealed class PhysicsInterpolation
{
    private readonly List<Track> _tracks = [];
    private readonly List<Companion> _companions = [];

    private struct Track
    {
        public Transform target;
        public Vector3 lastPosition;
        public Quaternion lastRotation;
        public Vector3 position;
        public Quaternion rotation;

        public readonly (Vector3 Position, Quaternion Rotation) Between(float amount)
        {
            var (position, rotation) = (target.localPosition, target.localRotation);
            // A jump over a large distance is a teleport, not a movement.
            return (position - lastPosition).sqrMagnitude >= 9 ? (position, rotation)
                : (Vector3.LerpUnclamped(lastPosition, position, amount), Quaternion.SlerpUnclamped(lastRotation, rotation, amount));
        }
    }

    private struct Companion
    {
        public Transform target;
        public Transform leader;
        public bool isMoved;
        public Vector3 position;
        public Vector3 beside;
    }

    public void Follow(Transform target)
    {
        _tracks.Add(new Track
        {
            target = target,
            lastPosition = target.localPosition,
            lastRotation = target.localRotation,
        });
    }

    public void Leave(Transform target)
    {
        var i = _tracks.FindIndex(track => ReferenceEquals(track.target, target));
        _tracks[i] = _tracks[^1];
        _tracks.RemoveAt(_tracks.Count - 1);
    }

    public void Accompany(Transform target, Transform? leader)
    {
        _companions.RemoveAll(companion => ReferenceEquals(companion.target, target));
        if (leader is not null)
        {
            _companions.Add(new Companion { target = target, leader = leader });
        }
    }

    /// <summary>Called at the start of a physics step: stores the present poses as the last ones.</summary>
    public void Remember()
    {
        foreach (ref var track in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_tracks))
        {
            track.lastPosition = track.target.localPosition;
            track.lastRotation = track.target.localRotation;
        }
    }

    public void Blend(float amount)
    {
        var companions = System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_companions);
        foreach (ref var companion in companions)
        {
            companion.isMoved = companion.target.gameObject.activeInHierarchy && companion.leader.Alive() is not null;
            if (companion.isMoved)
            {
                (companion.position, companion.beside) = (companion.target.localPosition, companion.target.position - companion.leader.position);
            }
        }
        foreach (ref var track in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_tracks))
        {
            track.position = track.target.localPosition;
            track.rotation = track.target.localRotation;
            var (position, rotation) = track.Between(amount);
            track.target.PoseForDrawing(position, rotation);
        }
        foreach (ref var companion in companions)
        {
            if (companion.isMoved)
            {
                var place = companion.leader.position + companion.beside;
                companion.target.PoseForDrawing(companion.target.parent?.InverseTransformPoint(place) ?? place, companion.target.localRotation);
            }
        }
    }

    /// <summary>The position and rotation with which an object will be drawn.</summary>
    public (Vector3 Position, Quaternion Rotation) PredictPose(Transform target, float amount)
    {
        var (place, turn) = (Vector3.zero, Quaternion.identity);
        for (var at = target; at is not null; at = at.parent)
        {
            var (position, rotation) = at.isSmoothed ? FindPose(at, amount) : (at.localPosition, at.localRotation);
            (place, turn) = (position + rotation * Vector3.Scale(at.localScale, place), rotation * turn);
        }
        return (place, turn);
    }

    public void Restore()
    {
        foreach (ref var companion in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_companions))
        {
            if (companion.isMoved)
            {
                companion.target.PoseForDrawing(companion.position, companion.target.localRotation);
            }
        }
        foreach (ref var track in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_tracks))
        {
            track.target.PoseForDrawing(track.position, track.rotation);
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
        return _tracks[i].Between(amount);
    }
}
