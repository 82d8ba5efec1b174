using Client.Core;
using Client.Multiplayer;
using Wire.Battle;

namespace Client.MapObjects;

/// <summary>
/// An object of a level that behaves the same on every client: the host decides and sends commands (numbers), which all clients execute, the host included.
/// </summary>
public abstract partial class SyncableMapObject : SyncableObjectBase
{
    protected internal const int TerrainMask = 1 << 10 | 1 << 12 | 1 << 13 | 1 << 14;

    /// <summary>Seconds since it became active, or since a subclass has set this back to 0.</summary>
    [NotCloned] public float CurrentTime;

    /// <summary>How it is synchronized; subclasses set this.</summary>
    [NotCloned] public SyncMapObjectType mSyncMapObjectType = SyncMapObjectType.None;

    /// <summary>Whether its level runs; <see cref="OnUpdate"/> is only called then.</summary>
    [NotCloned] public bool IsActive;

    public override SyncableObjectKind Kind => SyncableObjectKind.MapObject;

    /// <summary>Whether latecomers execute its last command. False if commands create objects, which may no longer exist.</summary>
    protected internal virtual bool ReplaysLastCommand => true;

    /// <summary>Null if it has none. A <see cref="HittableMapObject"/> counts hits by itself.</summary>
    protected CommonHealthHandler? health { get; private set; }

    protected static bool IsHost => IBattleConnection.Live.IsHost;

    public static bool IsTerrainLayer(int layer) => (TerrainMask >> layer & 1) != 0;

    /// <summary>On the host: sends a command to all clients and executes it at once. On other clients it does nothing.</summary>
    public void SendMapCustomCmd(int cmd)
    {
        if (IsHost)
        {
            IBattleConnection.Live.Send(new MapObjectCommand(id, cmd));
            OnSyncMapCustomCmd(cmd);
        }
    }

    /// <summary>Called when a command of the host has arrived.</summary>
    public void SyncMapCustomCmd(long cmd) => OnSyncMapCustomCmd(unchecked((int)cmd));

    /// <summary>On the host of a room, even one in this process: sends the new hit points to all clients and applies them. Otherwise it does nothing.</summary>
    public void SendTakeDamage(int damageType, long attacker, int new_hp)
    {
        if (IsHost && IBattleConnection.Live.IsNetwork)
        {
            IBattleConnection.Live.Send(new MapObjectTakeDamage(id, damageType, attacker, new_hp));
            SyncTakeDamage(damageType, attacker, new_hp);
        }
    }

    public void SyncTakeDamage(int damageType, long attacker, int new_hp)
    {
        if (health != null)
        {
            health.TakeDamageNet(damageType, attacker, new_hp);
            TakeDamaged(attacker);
        }
    }

    public override void SetId(int number)
    {
        id = number;
        MultiPlayerMgr.ins?.AddSyncMapObject(this);
    }

    public override void SetLevelRunning(bool running) => IsActive = running;

    public override void Unregister() => MultiPlayerMgr.ins?.RemoveSyncMapObject(this);

    /// <summary>Called on every client after <see cref="health"/> was hit, with the attacker's account id; below 0 for bots.</summary>
    protected virtual void TakeDamaged(long attacker) { }

    /// <summary>Called on every client when <see cref="health"/> is used up, with the last attacker's account id; below 0 for bots.</summary>
    protected internal virtual void Die(long attacker) { }

    /// <summary>Executes a command of the host, on every client.</summary>
    protected virtual void OnSyncMapCustomCmd(int cmd) { }

    /// <summary>Called in each frame while it is active.</summary>
    protected virtual void OnUpdate() { }

    protected virtual void OnStart() { }

    protected virtual void OnAwake() { }

    protected sealed override void Awake()
    {
        health = this.GetComponentFully<CommonHealthHandler>();
        OnAwake();
        IsActive = !IBattleConnection.Live.IsNetwork;
    }

    protected sealed override void Start() => OnStart();

    protected sealed override void Update()
    {
        if (IsActive)
        {
            CurrentTime += SharedTime.DeltaTime;
            OnUpdate();
            UpdatePose();
        }
    }
}
