namespace Client.MapObjects;

/// <summary>A block that glides between two heights.</summary>
public sealed class L7_16_Blocks : SyncableMapObject
{
    private const float Interval = 3;
    private const int UpCommand = 1;
    private const int DownCommand = 2;

    /// <summary>The upper and the lower end of its way, relative to its start position.</summary>
    public Vector3 upPos;
    public Vector3 downPos;

    /// <summary>Its speed for each unit of the remaining distance.</summary>
    public float upSpeed;
    public float downSpeed;

    private Vector3 _home;
    private bool _isGoingDown;

    protected override void OnStart() => _home = transform.position;

    protected override void OnUpdate()
    {
        // CurrentTime isn't the time now: it starts again from 0 here.
        if (CurrentTime > Interval)
        {
            CurrentTime = 0;
            SendMapCustomCmd(_isGoingDown ? UpCommand : DownCommand);
        }
    }

    protected override void OnSyncMapCustomCmd(int cmd) => _isGoingDown = cmd == DownCommand || cmd != UpCommand && _isGoingDown;

    protected override void FixedUpdate()
    {
        if (IsActive)
        {
            var (goal, speed) = _isGoingDown ? (downPos, downSpeed) : (upPos, upSpeed);
            transform.position = Vector3.Lerp(transform.position, _home + goal, speed * Time.fixedDeltaTime);
        }
    }
}
