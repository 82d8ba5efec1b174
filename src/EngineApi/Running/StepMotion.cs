namespace EngineApi;

/// <summary>
/// What moves in physics steps is drawn between its last two poses, so that it glides at any frame rate. The rules of the game
/// never see the blended poses.
/// </summary>
internal sealed class StepMotion
{
    private readonly List<Track> _tracks = [];

    private struct Track
    {
        public Transform target;
        public Vector3 lastPosition;
        public Quaternion lastRotation;
        public Vector3 position;
        public Quaternion rotation;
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
        foreach (ref var track in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_tracks))
        {
            track.position = track.target.localPosition;
            track.rotation = track.target.localRotation;
            // A jump over a large distance is a teleport, not a movement.
            if ((track.position - track.lastPosition).sqrMagnitude < 9)
            {
                track.target.PoseForDrawing(
                    Vector3.LerpUnclamped(track.lastPosition, track.position, amount),
                    Quaternion.SlerpUnclamped(track.lastRotation, track.rotation, amount));
            }
        }
    }

    public void Restore()
    {
        foreach (ref var track in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_tracks))
        {
            track.target.PoseForDrawing(track.position, track.rotation);
        }
    }
}
