using Client.Multiplayer;

namespace Client.MapObjects;

/// <summary>Moves an object along the poses that the host sends several times a second.</summary>
public sealed class PoseFollower(Transform transform)
{
    /// <summary>Seconds to reach a pose: a little more than the interval between two poses, since the next may come late.</summary>
    private const float MoveSeconds = PoseBatch.Interval * 1.2f;

    /// <summary>The speed for each unit of distance to the pose, while smoothing.</summary>
    private const float ApproachRate = 5;

    private Vector3 _targetPosition;
    private Vector3 _targetUp;
    private float _speed;
    private float _turnSpeed;

    /// <summary>Takes a new pose as the goal.</summary>
    public void SetTarget(Vector3 position, Vector3 up)
    {
        (_targetPosition, _targetUp) = (position, up);
        _speed = Vector3.Distance(transform.position, position) / MoveSeconds;
        _turnSpeed = Vector3.Angle(transform.up, up) / MoveSeconds;
    }

    /// <summary>Moves to the last pose at constant speed.</summary>
    public void MoveLinearly(float seconds, bool position, bool rotation)
    {
        if (position)
        {
            transform.position = Vector3.MoveTowards(transform.position, _targetPosition, _speed * seconds);
        }
        if (rotation)
        {
            Rotate(Mathf.MoveTowards(0, AngleError, _turnSpeed * seconds));
        }
    }

    /// <summary>Closes a part of the distance to the last pose.</summary>
    public void MoveSmoothly(float seconds, float turnRate, bool position, bool rotation)
    {
        if (position)
        {
            transform.position = Vector3.Lerp(transform.position, _targetPosition, seconds * ApproachRate);
        }
        if (rotation)
        {
            Rotate(AngleError * Mathf.Clamp01(seconds * turnRate));
        }
    }

    private float AngleError => Vector3.SignedAngle(transform.up, _targetUp, Vector3.right);

    // Objects turn only in the plane of the level; their other angles stay as they are.
    private void Rotate(float degrees) => transform.rotation = Quaternion.AngleAxis(degrees, Vector3.right) * transform.rotation;
}
