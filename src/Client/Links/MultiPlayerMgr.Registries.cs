using Client.MapObjects;
using Client.Player;

namespace Client.Links;

/// <content>Finds the things of the level by the numbers that messages name them by. A destroyed thing stays until it is taken out.</content>
public sealed partial class MultiPlayerMgr
{
    private readonly Dictionary<int, SyncablePlayer> _syncPlayers = [];
    private readonly Dictionary<int, SyncableObject> _syncObjects = [];
    private readonly Dictionary<int, SyncableMapObject> _syncMapObjects = [];
    private readonly Dictionary<int, PhysicalBrokenClip> _destroyPieces = [];

    public SyncablePlayer? GetSyncPlayer(int id) => _syncPlayers.GetValueOrDefault(id).Alive();

    /// <summary>The first with a seat keeps it.</summary>
    public void AddSyncPlayer(SyncablePlayer p) => _syncPlayers.TryAdd(p.id, p);

    public void RemoveSyncPlayer(SyncablePlayer p) => _syncPlayers.Remove(p.id);

    public bool HasSyncPlayer(SyncablePlayer p) => _syncPlayers.ContainsKey(p.id);

    internal Dictionary<int, SyncableObject>.ValueCollection LooseObjects => _syncObjects.Values;

    internal Dictionary<int, SyncableMapObject>.ValueCollection MapObjects => _syncMapObjects.Values;

    public SyncableObject? GetSyncObject(int id) => _syncObjects.GetValueOrDefault(id);

    /// <summary>Takes the place of an object with the same number; else it may get the next free one.</summary>
    public void AddSyncObject(SyncableObject o, bool AutoGenId)
    {
        if (AutoGenId && !HasSyncObject(o))
        {
            o.id = AutoGenSpawnIdBaseOnThisMap();
        }
        _syncObjects[o.id] = o;
    }

    public void RemoveSyncObject(SyncableObject o) => Forget(_syncObjects, o.id, o);

    public bool HasSyncObject(SyncableObject o) => _syncObjects.ContainsKey(o.id);

    public void ClearSyncObjects() => _syncObjects.Clear();

    public SyncableMapObject? GetSyncMapObject(int id) => _syncMapObjects.GetValueOrDefault(id);

    public void AddSyncMapObject(SyncableMapObject o) => _syncMapObjects[o.id] = o;

    public void RemoveSyncMapObject(SyncableMapObject o) => Forget(_syncMapObjects, o.id, o);

    public bool HasSyncMapObject(SyncableMapObject o) => _syncMapObjects.ContainsKey(o.id);

    public void ClearSyncMapObjects() => _syncMapObjects.Clear();

    public PhysicalBrokenClip? GetDestroyPiece(int spawnId) => _destroyPieces.GetValueOrDefault(spawnId);

    /// <summary>The first piece with a number keeps it.</summary>
    public void AddDestroyPiece(PhysicalBrokenClip piece, int spawnId)
    {
        if (_destroyPieces.TryAdd(spawnId, piece))
        {
            piece.Init(spawnId);
        }
    }

    /// <summary>Forgets the pieces; those that still fall stop.</summary>
    public void ClearDestroyPiece()
    {
        foreach (var piece in _destroyPieces.Values)
        {
            if (piece != null && piece.GetComponent<Rigidbody>() is { } body)
            {
                body.isKinematic = true;
            }
        }
        _destroyPieces.Clear();
    }

    /// <summary>Forgets what belonged to the last level; the players stay.</summary>
    public static void ClearWhenLoadScene()
    {
        if (ins is { } live)
        {
            live.ClearSyncMapObjects();
            live.ClearSyncObjects();
            live.ClearDestroyPiece();
            live.Births.Clear();
            live.Past.Leave();
        }
    }

    /// <summary>The next level may have given the number to something else already.</summary>
    private static void Forget<T>(Dictionary<int, T> known, int id, T thing) where T : class
    {
        if (ReferenceEquals(known.GetValueOrDefault(id), thing))
        {
            known.Remove(id);
        }
    }

    /// <summary>The host has broken a piece, and with it those near it.</summary>
    public void SyncGameDestroyPiece(int spawnId, Vector3 force, float multiplier)
    {
        if (GetDestroyPiece(spawnId).Alive() is { } piece)
        {
            piece.SyncBroken(force, multiplier);
            if (Past.IsCatchingUp)
            {
                piece.ClearAway();
            }
        }
    }
}
