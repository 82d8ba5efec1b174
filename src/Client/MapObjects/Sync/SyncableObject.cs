using Client.Multiplayer;

namespace Client.MapObjects;

/// <summary>
/// A loose object, like a crate: the host's physics moves it, and the other clients follow its poses. One without a rigid body is moved by behaviors
/// that run only on the host.
/// </summary>
public sealed class SyncableObject : SyncableObjectBase
{
    private Rigidbody? _body;
    private bool _usesGravity;

    public override SyncableObjectKind Kind => SyncableObjectKind.LooseObject;

    public override bool SendsPoseContinuously => true;

    /// <summary>Whether it sends and follows poses.</summary>
    [NotCloned]
    public bool enable { get; private set; }

    public void SetEnable(bool enable) => this.enable = enable;

    public override void SendNewTransform()
    {
        if (enable)
        {
            RecordPose();
        }
    }

    public override void SyncNewTransform(Vector3 position, Vector3 up)
    {
        base.SyncNewTransform(position, up);
        if (!IBattleConnection.Live.IsHost)
        {
            // Plays a sound if the object was hit, or has knocked against something.
            GetComponent<ImpactSound>()?.OnHostPosition(position);
        }
    }

    public override void SetId(int number)
    {
        id = number;
        MultiPlayerMgr.ins?.AddSyncObject(this, AutoGenId: false);
    }

    public override void SetLevelRunning(bool running) => SetEnable(running);

    public override void Unregister() => MultiPlayerMgr.ins?.RemoveSyncObject(this);

    protected override void Awake()
    {
        _body = GetComponent<Rigidbody>();
        if (_body != null)
        {
            _usesGravity = _body.useGravity;
        }
        else if (GetComponent<HostOnlyBase>() == null)
        {
            Debug.LogError($"{name} has neither a rigid body nor a mover for the host: it will not move.", this);
        }
    }

    protected override void Update()
    {
        if (!enable || !IBattleConnection.Live.IsNetwork)
        {
            return;
        }
        var isHost = IBattleConnection.Live.IsHost;
        if (_body != null)
        {
            _body.isKinematic = !isHost;
            _body.useGravity = isHost && _usesGravity;
        }
        if (!isHost)
        {
            Follower?.MoveLinearly(Time.deltaTime, position: true, rotation: true);
        }
    }

    protected override void OnCollisionEnter(Collision collision) => EdgeBox.DisableCollidersOnTouch(this, collision);
}
