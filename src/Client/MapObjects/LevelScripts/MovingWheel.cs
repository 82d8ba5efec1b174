namespace Client.MapObjects;

/// <summary>Slides or rolls along the level; the host moves it.</summary>
public abstract class MovingWheel : SyncableMapObject
{
    public float moveSpeed = 100;

    /// <summary>Seconds from its activation until it starts moving.</summary>
    public float startMoveAfterTime = 2;
    public MoveDirection direction = MoveDirection.ToLeft;

    /// <summary>The names are as seen from behind the level: on the screen, <see cref="ToLeft"/> is to the right.</summary>
    public enum MoveDirection
    {
        ToLeft,
        ToRight,
    }

    protected virtual void Roll(float seconds) { }

    protected override void OnAwake() => mSyncMapObjectType = SyncMapObjectType.Lerp_Linear;

    protected override void FixedUpdate()
    {
        // Only the host moves it in physics steps; the other clients move it in each frame.
        transform.isSmoothed = IsHost;
        // CurrentTime isn't the time now, but counts from the activation.
        if (IsActive && IsHost && CurrentTime > startMoveAfterTime)
        {
            var heading = direction == MoveDirection.ToRight ? Vector3.forward : Vector3.back;
            transform.position += heading * (moveSpeed * Time.fixedDeltaTime);
            Roll(Time.fixedDeltaTime);
        }
    }
}

/// <summary>Turns as it rolls.</summary>
public sealed class L1_14_Cricle : MovingWheel
{
    private const float TurnSpeed = 10;

    /// <summary>The direction in which it turns: 1 or -1.</summary>
    public float direc = -1;

    /// <summary>The angle that it has turned by, in degrees.</summary>
    public float ro;

    protected override void Roll(float seconds)
    {
        ro = (ro + seconds * TurnSpeed) % 360;
        transform.localRotation = Quaternion.Euler(0, 0, ro * direc);
    }
}
