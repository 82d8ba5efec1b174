using Client.Core;
using Client.Links;
using Wire.Battle;

namespace Client.MapObjects;

/// <summary>
/// A thing of a level that does something, alike on every player's machine: the host decides and sends small numbers, and each machine carries
/// them out, the host's own included.
/// </summary>
public abstract partial class SyncableMapObject : SyncableObjectBase
{
    protected internal const int TerrainMask = 1 << 10 | 1 << 12 | 1 << 13 | 1 << 14;

    /// <summary>Seconds since it became active, or since a subclass has set this back to 0.</summary>
    [NotCopied] public float CurrentTime;

    /// <summary>Set in <see cref="OnAwake"/> where the host's poses lead it.</summary>
    [NotCopied] public SyncMapObjectType mSyncMapObjectType = SyncMapObjectType.None;

    /// <summary>Takes part in the level: nothing goes on in it before.</summary>
    [NotCopied] public bool IsActive;

    public override LevelPartKind Kind => LevelPartKind.MapObject;

    /// <summary>Whoever comes late carries out its last command too. Where each makes something new, <see cref="LevelBirths"/> know what is there.</summary>
    protected internal virtual bool CanCatchUp => true;

    /// <summary>Null for what can't be hurt.</summary>
    protected CommonHealthHandler? health { get; private set; }

    protected static bool IsHost => IBattleLink.Live.IsHost;

    public static bool IsTerrainLayer(int layer) => (TerrainMask >> layer & 1) != 0;

    public static bool HasFlag(int flag, int target) => (flag & target) != 0;

    /// <summary>A number for a place, alike for places less than a tenth apart.</summary>
    public static int GetHashablePosObjectId(Vector3 position) => (int)(position.y * 10 + 600) + (int)(position.z * 10 + 600) * 1000;

    /// <summary>The host tells everybody, itself at once; on other machines this does nothing.</summary>
    public void SendMapCustomCmd(int cmd)
    {
        if (IsHost)
        {
            IBattleLink.Live.Send(new MapCommand(id, cmd));
            OnSyncMapCustomCmd(cmd);
        }
    }

    /// <summary>A command of the host has arrived.</summary>
    public void SyncMapCustomCmd(long cmd) => OnSyncMapCustomCmd(unchecked((int)cmd));

    /// <summary>The host has taken hit points away. Without a battle there is nobody to tell.</summary>
    public void SendTakeDamage(int type, long uuid, int new_hp)
    {
        if (IsHost && IBattleLink.Live.IsNetwork)
        {
            IBattleLink.Live.Send(new MapTakeDamage(id, type, uuid, new_hp));
            SyncTakeDamage(type, uuid, new_hp);
        }
    }

    public void SyncTakeDamage(int type, long uuid, int new_hp)
    {
        if (health != null)
        {
            health.TakeDamageNet(type, uuid, new_hp);
            TakeDamaged(uuid);
        }
    }

    public override void SetLevelNumber(int number)
    {
        id = number;
        MultiPlayerMgr.ins?.AddSyncMapObject(this);
    }

    public override void SetLevelRunning(bool running) => IsActive = running;

    public override void ForgetLevelNumber() => MultiPlayerMgr.ins?.RemoveSyncMapObject(this);

    /// <summary>Hit by a player; 0 for nobody.</summary>
    protected virtual void TakeDamaged(long uuid) { }

    /// <summary>The hit points are used up.</summary>
    protected internal virtual void Die(long uuid) { }

    /// <summary>Carries out a command of the host, on every machine.</summary>
    protected virtual void OnSyncMapCustomCmd(int cmd) { }

    /// <summary>Once a frame while it is active.</summary>
    protected virtual void OnUpdate() { }

    protected virtual void OnStart() { }

    protected virtual void OnAwake() { }

    protected sealed override void Awake()
    {
        health = this.GetComponentFully<CommonHealthHandler>();
        OnAwake();
        IsActive = !IBattleLink.Live.IsNetwork;
    }

    protected sealed override void Start() => OnStart();

    protected sealed override void Update()
    {
        if (IsActive)
        {
            CurrentTime += SharedTime.DeltaTime;
            OnUpdate();
            KeepPose();
        }
    }
}
