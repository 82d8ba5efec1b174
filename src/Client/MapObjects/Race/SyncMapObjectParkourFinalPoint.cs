namespace Client.MapObjects;

/// <summary>The finish line of a race; there is one at a time.</summary>
public sealed class SyncMapObjectParkourFinalPoint : SyncableMapObject
{
    private static SyncMapObjectParkourFinalPoint? s_ins;

    public static SyncMapObjectParkourFinalPoint? ins => s_ins.Alive();

    /// <summary>Something has crossed it; the rules decide what counts.</summary>
    public static event Action<Collider>? Crossed;

    /// <summary>Its bodies; the first one is the marker.</summary>
    [NotCopied] public Rigidbody[] rigs = [];

    /// <summary>Where the first stands to be cheered.</summary>
    public Transform? podium;

    /// <summary>Only then it belongs to a level. Pictures of maps have a finish too, and are taken while one runs.</summary>
    public override void SetLevelNumber(int number)
    {
        base.SetLevelNumber(number);
        if (ins != this)
        {
            Destroy(ins);
            s_ins = this;
        }
    }

    protected override void OnAwake()
    {
        mSyncMapObjectType = SyncMapObjectType.Cmd;
        rigs = GetComponentsInChildren<Rigidbody>();
    }

    protected override void OnTriggerEnter(Collider other) => Guard.CallAll(Crossed, other);

    protected override void OnDestroy()
    {
        if (ReferenceEquals(s_ins, this))
        {
            s_ins = null;
        }
    }
}
