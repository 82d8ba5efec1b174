using Client.MapObjects;
using Client.Player;

namespace Client.Multiplayer;

/// <content>Finds players and the level's objects by their ids in messages. Destroying an object doesn't unregister it.</content>
public sealed partial class MultiPlayerMgr
{
    private readonly Dictionary<int, SyncablePlayer> _syncPlayers = [];

    /// <summary>Crates and other objects that only the host simulates.</summary>
    private readonly Dictionary<int, SyncableObject> _looseObjects = [];

    /// <summary>Objects that carry out the host's commands on every client, like lifts.</summary>
    private readonly Dictionary<int, SyncableMapObject> _mapObjects = [];

    private readonly Dictionary<int, PhysicalBrokenClip> _destroyPieces = [];

    public SyncablePlayer? GetSyncPlayer(int id) => _syncPlayers.GetValueOrDefault(id).Alive();

    /// <summary>If two players have the same seat, the first one stays.</summary>
    public void AddSyncPlayer(SyncablePlayer p) => _syncPlayers.TryAdd(p.id, p);

    public void RemoveSyncPlayer(SyncablePlayer p) => _syncPlayers.Remove(p.id);

    public bool HasSyncPlayer(SyncablePlayer p) => _syncPlayers.ContainsKey(p.id);

    internal Dictionary<int, SyncableObject>.ValueCollection LooseObjects => _looseObjects.Values;

    internal Dictionary<int, SyncableMapObject>.ValueCollection MapObjects => _mapObjects.Values;

    public SyncableObject? GetSyncObject(int id) => _looseObjects.GetValueOrDefault(id);

    /// <summary>Registers an object, in place of any with the same id.</summary>
    /// <param name="AutoGenId">Whether to assign the next free id, unless an object with this id is registered already.</param>
    public void AddSyncObject(SyncableObject o, bool AutoGenId)
    {
        if (AutoGenId && !HasSyncObject(o))
        {
            o.id = AutoGenSpawnIdBaseOnThisMap();
        }
        _looseObjects[o.id] = o;
    }

    public void RemoveSyncObject(SyncableObject o) => RemoveObject(_looseObjects, o.id, o);

    public bool HasSyncObject(SyncableObject o) => _looseObjects.ContainsKey(o.id);

    public void ClearSyncObjects() => _looseObjects.Clear();

    public SyncableMapObject? GetSyncMapObject(int id) => _mapObjects.GetValueOrDefault(id);

    public void AddSyncMapObject(SyncableMapObject o) => _mapObjects[o.id] = o;

    public void RemoveSyncMapObject(SyncableMapObject o) => RemoveObject(_mapObjects, o.id, o);

    public bool HasSyncMapObject(SyncableMapObject o) => _mapObjects.ContainsKey(o.id);

    public void ClearSyncMapObjects() => _mapObjects.Clear();

    /// <summary>The piece of a breakable wall with this id; null if there is none.</summary>
    public PhysicalBrokenClip? GetDestroyPiece(int spawnId) => _destroyPieces.GetValueOrDefault(spawnId);

    /// <summary>Registers a piece of a breakable wall. If two have the same id, the first one stays.</summary>
    public void AddDestroyPiece(PhysicalBrokenClip piece, int spawnId)
    {
        if (_destroyPieces.TryAdd(spawnId, piece))
        {
            piece.Init(spawnId);
        }
    }

    /// <summary>Unregisters the pieces; those that are still falling stop.</summary>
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

    /// <summary>Unregisters the objects of the previous level; the players stay.</summary>
    public static void ClearWhenLoadScene()
    {
        if (ins is { } live)
        {
            live.ClearSyncMapObjects();
            live.ClearSyncObjects();
            live.ClearDestroyPiece();
            live.Spawns.Clear();
            live.LateJoin.OnLevelRemoved();
        }
    }

    /// <summary>Does nothing if the next level has already assigned the id to another object.</summary>
    private static void RemoveObject<T>(Dictionary<int, T> registry, int id, T item) where T : class
    {
        if (ReferenceEquals(registry.GetValueOrDefault(id), item))
        {
            registry.Remove(id);
        }
    }

    /// <summary>Called when the host has broken a piece out of a wall: breaks out the same piece and those near it.</summary>
    public void SyncGameDestroyPiece(int spawnId, Vector3 force, float multiplier)
    {
        if (GetDestroyPiece(spawnId).Alive() is { } piece)
        {
            piece.SyncBroken(force, multiplier);
            if (LateJoin.IsCatchingUp)
            {
                piece.HideBrokenPiecesOfWall();
            }
        }
    }
}
