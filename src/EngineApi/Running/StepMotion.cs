/*
 * Shows followed transforms between their last two physics poses while a frame is drawn, then puts
 * them back. Remember stores the pose before a step, Blend stores the present pose and sets the
 * blended one, and Restore undoes that. Restore must run before the next Remember, or a drawn pose
 * would be taken for a real one. Companions are shifted along with their leader. The loops write
 * through refs into the lists' storage, so nothing may be added or removed meanwhile.
 */
namespace EngineApi;

/// <summary>
/// What moves in physics steps is drawn between its last two poses, so that it glides at any frame rate. The rules of the game
/// never see the blended poses.
/// </summary>
internal sealed class StepMotion
{
    private readonly List<Track> _tracks = [];
    private readonly List<Companion> _companions = [];

    private struct Track
    {
        public Transform target;
        public Vector3 lastPosition;
        public Quaternion lastRotation;
        /// <summary>
        /// Written by Blend for Restore. Until then it is zero, so Restore must not run on a track
        /// that was added after the last Blend.
        /// </summary>
        public Vector3 position;
        public Quaternion rotation;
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

    /// <summary>
    /// The target must be followed, since an index of -1 throws. The last track fills the gap, so
    /// the order changes.
    /// </summary>
    public void Leave(Transform target)
    {
        var i = _tracks.FindIndex(track => ReferenceEquals(track.target, target));
        _tracks[i] = _tracks[^1];
        _tracks.RemoveAt(_tracks.Count - 1);
    }

    /// <summary>
    /// Replaces any earlier leader of the target; null only ends the company.
    /// </summary>
    public void Accompany(Transform target, Transform? leader)
    {
        _companions.RemoveAll(companion => ReferenceEquals(companion.target, target));
        if (leader is not null)
        {
            _companions.Add(new Companion { target = target, leader = leader });
        }
    }

    /// <summary>At the start of a physics step: the present pose becomes the last one.</summary>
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
        // Offsets are measured before any track is blended, while the leaders still have their
        // real poses.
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
            // A jump over a large distance is a teleport, not a movement.
            if ((track.position - track.lastPosition).sqrMagnitude < 9)
            {
                // The limit is 3 units, squared. From x = 0 to 2, an amount of 0.25 draws at 0.5;
                // from 0 to 3, the present pose stays.
                track.target.PoseForDrawing(
                    Vector3.LerpUnclamped(track.lastPosition, track.position, amount),
                    Quaternion.SlerpUnclamped(track.lastRotation, track.rotation, amount));
            }
        }
        foreach (ref var companion in companions)
        {
            if (companion.isMoved)
            {
                // If the leader was at 10 and the companion at 12, a leader drawn at 9.5 gives
                // 11.5, in world space.
                var place = companion.leader.position + companion.beside;
                companion.target.PoseForDrawing(companion.target.parent?.InverseTransformPoint(place) ?? place, companion.target.localRotation);
            }
        }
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
}
