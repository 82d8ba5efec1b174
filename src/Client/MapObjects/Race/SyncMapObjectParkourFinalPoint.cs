namespace Client.MapObjects;

/// <summary>The finish line of a race.</summary>
public sealed class SyncMapObjectParkourFinalPoint : LevelSingleton<SyncMapObjectParkourFinalPoint>
{
    /// <summary>Raised when something crosses it; the mode's rules decide whether it counts.</summary>
    public static event Action<Collider>? Crossed;

    /// <summary>The hooks from which all runners but the winner hang after the finish, in the order of the seats.</summary>
    [NotCloned] public Rigidbody[] rigs = [];

    /// <summary>Where the winner stands during the celebration.</summary>
    public Transform? podium;

    /// <summary>If a map has several finish lines, the last one counts.</summary>
    public override void SetId(int number)
    {
        if (ins != this)
        {
            Destroy(ins);
        }
        base.SetId(number);
    }

    protected override void OnAwake()
    {
        mSyncMapObjectType = SyncMapObjectType.Cmd;
        rigs = GetComponentsInChildren<Rigidbody>();
    }

    protected override void OnTriggerEnter(Collider other) => SafeInvoker.CallAll(Crossed, other);
}
