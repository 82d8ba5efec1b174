using Client.Player;

namespace Client.MapObjects;

/// <summary>
/// Breaks after enough hits or damage. Other components on the same object do the rest: one pushes it, one lets it fall, one breaks its
/// neighbors.
/// </summary>
public sealed class MapObjectOfDestructible : HittableMapObject
{
    /// <summary>The number of a <see cref="SyncMapObjectType"/>.</summary>
    public int mSyncMapObjectTypeValue = (int)SyncMapObjectType.Cmd;

    /// <summary>Whether all of <see cref="mCalculateDatas"/> must be met for it to break, not just one.</summary>
    public bool isPerfectMatch;
    public CalculateData[] mCalculateDatas = [new()];

    private bool _isDestroyed;

    /// <summary>Raised at a hit that doesn't break it.</summary>
    public event Action<MapObjectOfDestructible>? calculateEvent;

    /// <summary>Raised when it breaks. Later hits may raise it again.</summary>
    public event Action<MapObjectOfDestructible>? destroyEvent;

    public enum CalculateWay
    {
        /// <summary>After a number of hits.</summary>
        Times,
        HP,
    }

    [Serializable]
    public sealed class CalculateData
    {
        public CalculateWay eCalculateWay = CalculateWay.HP;

        /// <summary>The remaining hits or hit points.</summary>
        public int value = 1;
    }

    public override bool hasBeenDestroyed => _isDestroyed;

    public Rigidbody? mRigidbody { get; private set; }

    /// <summary>The damage of the last hit that this client has detected itself.</summary>
    public int damage { get; private set; }

    public RaycastHit targetRaycastHit { get; private set; }

    /// <summary>The direction of the same hit.</summary>
    public Vector3 forwardVector3 { get; private set; }

    public override void Calculate(int damage, PlayerRootScript? damager, in RaycastHit hit, Vector3 direction)
    {
        (this.damage, targetRaycastHit, forwardVector3) = (damage, hit, direction);
        SendMapCustomCmd(damage);
    }

    /// <summary>
    /// Poses are only sent for broken objects, unless they are sent all the time. So the first pose tells latecomers, who have missed some hits, that the
    /// object is broken.
    /// </summary>
    public override void SyncNewTransform(Vector3 position, Vector3 up)
    {
        if (!IsHost && !SendsPoseContinuously && !_isDestroyed)
        {
            Break();
        }
        base.SyncNewTransform(position, up);
    }

    protected override void OnAwake()
    {
        mSyncMapObjectType = (SyncMapObjectType)mSyncMapObjectTypeValue;
        mRigidbody = GetComponent<Rigidbody>();
    }

    /// <summary>The command is the damage of a hit.</summary>
    protected override void OnSyncMapCustomCmd(int cmd)
    {
        foreach (var criterion in mCalculateDatas)
        {
            criterion.value -= criterion.eCalculateWay == CalculateWay.HP ? cmd : 1;
        }
        if (isPerfectMatch ? Array.TrueForAll(mCalculateDatas, IsFulfilled) : Array.Exists(mCalculateDatas, IsFulfilled))
        {
            Break();
        }
        else
        {
            SafeInvoker.CallAll(calculateEvent, this);
        }
    }

    private void Break()
    {
        _isDestroyed = true;
        SafeInvoker.CallAll(destroyEvent, this);
    }

    private static bool IsFulfilled(CalculateData criterion) => criterion.value < 1;
}
