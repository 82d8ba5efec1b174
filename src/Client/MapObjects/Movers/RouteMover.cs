namespace Client.MapObjects;

/// <summary>
/// Moves from stop to stop, and from the last one back to the first, until <see cref="HasEnded"/> is true. Each client moves it by itself; the host's
/// command, the number of the next stop, keeps all clients synchronized.
/// </summary>
public abstract class RouteMover : SyncableMapObject
{
    /// <summary>For each stop, the minimum time in seconds between setting out for it and setting out for the next one.</summary>
    public float[] times = [];
    public Transform?[] positions = [];

    /// <summary>Seconds until it starts.</summary>
    public float startTime = 5;

    /// <summary>The number of the stop that it moves to or waits at; -1 before the first command.</summary>
    protected int currentIndex { get; private set; } = -1;

    /// <summary>Seconds since the last command.</summary>
    protected float time { get; private set; }

    private int Count => Math.Min(times.Length, positions.Length);

    /// <summary>The distance at which a stop counts as reached.</summary>
    protected abstract float ArrivalDistance { get; }

    protected virtual bool HasEnded => false;

    protected abstract void MoveTowards(Vector3 from, Vector3 to);

    /// <summary>Puts the object at the stop from which it sets out, if it isn't there.</summary>
    protected abstract void SnapTo(Vector3 start, bool hasJoinedLate);

    protected override void OnAwake() => mSyncMapObjectType = SyncMapObjectType.Cmd;

    protected override void OnSyncMapCustomCmd(int cmd)
    {
        if (cmd >= 0 && cmd < Count)
        {
            SnapTo(GetStopPosition(cmd - 1), cmd != 0 && currentIndex < 0);
            currentIndex = cmd;
            time = 0;
        }
    }

    protected override void FixedUpdate()
    {
        startTime -= Time.fixedDeltaTime;
        if (startTime > 0 || Count == 0 || HasEnded)
        {
            return;
        }
        if (currentIndex < 0)
        {
            // Until the level runs, the other clients would drop the command.
            if (IsActive)
            {
                SendMapCustomCmd(0);
            }
            if (currentIndex < 0)
            {
                return;
            }
        }
        time += Time.fixedDeltaTime;
        var goal = GetStopPosition(currentIndex);
        if (Vector3.Distance(transform.position, goal) >= ArrivalDistance)
        {
            MoveTowards(GetStopPosition(currentIndex - 1), goal);
        }
        else if (time > times[currentIndex])
        {
            SendMapCustomCmd((currentIndex + 1) % Count);
        }
    }

    private Vector3 GetStopPosition(int index) => positions[(index + Count) % Count].Alive() is { } stop ? stop.position : transform.position;
}
