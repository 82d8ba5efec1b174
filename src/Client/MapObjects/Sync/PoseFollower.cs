namespace Client.MapObjects;

/// <summary>Leads an object after the poses that the host sends some times a second.</summary>
public sealed class PoseFollower(Transform target)
{
    /// <summary>The part of a gap that is closed in a second, while smoothing.</summary>
    private const float Haste = 5;

    /// <summary>Turning goes a little slower than told, so that it doesn't shoot past the next pose.</summary>
    private const float TurnShare = 0.015f * Mathf.Rad2Deg;

    private Vector3 _position;
    private Vector3 _up;
    private Vector3 _speed;
    private float _turnSpeed;
    private double _lastTime;

    /// <summary>A pose has arrived.</summary>
    public void Take(Vector3 position, Vector3 up)
    {
        (_position, _up) = (position, up);
        var interval = (float)(Time.time - _lastTime);
        _lastTime = Time.time;
        // Two poses within one frame tell nothing about the speed.
        if (interval > 0)
        {
            _speed = (position - target.position) / interval;
            _turnSpeed = Vector3.Angle(target.up, up) / interval;
        }
    }

    /// <summary>Goes on with the speed that the last two poses tell.</summary>
    public void GoOn(float seconds, bool position, bool rotation)
    {
        if (position)
        {
            target.position += _speed * seconds;
        }
        if (rotation)
        {
            Turn(Mathf.MoveTowards(0, Gap, _turnSpeed * TurnShare * seconds));
        }
    }

    /// <summary>Closes a part of the gap to the last pose.</summary>
    public void Approach(float seconds, float turnHaste, bool position, bool rotation)
    {
        if (position)
        {
            target.position = Vector3.Lerp(target.position, _position, seconds * Haste);
        }
        if (rotation)
        {
            Turn(Gap * Mathf.Clamp01(seconds * turnHaste));
        }
    }

    private float Gap => Vector3.SignedAngle(target.up, _up, Vector3.right);

    // All turning is in the plane of the level; which way the object faces otherwise is its own affair.
    private void Turn(float degrees) => target.rotation = Quaternion.AngleAxis(degrees, Vector3.right) * target.rotation;
}
