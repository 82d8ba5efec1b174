namespace Client.MapObjects;

/// <summary>A platform that glides from stop to stop and carries along the objects on it.</summary>
public sealed class MoveCmdWithPosNoForce : RouteMover
{
    /// <summary>The part of the distance between two stops that it covers in one physics step.</summary>
    public float speed = 1;

    protected override float ArrivalDistance => 0.05f;

    protected override void MoveTowards(Vector3 from, Vector3 to) =>
        transform.position = Vector3.Lerp(from, to, time / Time.fixedDeltaTime * speed);

    protected override void SnapTo(Vector3 start, bool hasJoinedLate)
    {
        if (hasJoinedLate || Vector3.Distance(transform.position, start) >= ArrivalDistance)
        {
            transform.position = start;
        }
    }
}
