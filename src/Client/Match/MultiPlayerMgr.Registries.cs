using Client.MapObjects;
using Client.Player;

namespace Client.Match;

/// <content>Finds the things of the level by the numbers that messages name them by. A destroyed thing stays until it is taken out.</content>
public sealed partial class MultiPlayerMgr
{
    private readonly Dictionary<int, SyncablePlayer> mSyncPlayers = [];
    private readonly Dictionary<int, SyncableObject> mSyncObjects = [];
    private readonly Dictionary<int, SyncableMapObject> mSyncMapObjects = [];
    private readonly Dictionary<int, PhysicalBrokenClip> mDestroyPieces = [];

    public SyncablePlayer? GetSyncPlayer(int id) => mSyncPlayers.GetValueOrDefault(id) is { } player && player != null ? player : null;

    /// <summary>The first with a seat keeps it.</summary>
    public void AddSyncPlayer(SyncablePlayer p) => mSyncPlayers.TryAdd(p.id, p);

    public void RemoveSyncPlayer(SyncablePlayer p) => mSyncPlayers.Remove(p.id);

    public bool HasSyncPlayer(SyncablePlayer p) => mSyncPlayers.ContainsKey(p.id);

    public SyncableObject? GetSyncObject(int id) => mSyncObjects.GetValueOrDefault(id);

    /// <summary>Takes the place of an object with the same number; else it may get the next free one.</summary>
    public void AddSyncObject(SyncableObject o, bool AutoGenId)
    {
        if (AutoGenId && !HasSyncObject(o))
        {
            o.id = AutoGenSpawnIdBaseOnThisMap();
        }
        mSyncObjects[o.id] = o;
    }

    public void RemoveSyncObject(SyncableObject o) => mSyncObjects.Remove(o.id);

    public bool HasSyncObject(SyncableObject o) => mSyncObjects.ContainsKey(o.id);

    public void ClearSyncObjects() => mSyncObjects.Clear();

    public SyncableMapObject? GetSyncMapObject(int id) => mSyncMapObjects.GetValueOrDefault(id);

    public void AddSyncMapObject(SyncableMapObject o) => mSyncMapObjects[o.id] = o;

    public void RemoveSyncMapObject(SyncableMapObject o) => mSyncMapObjects.Remove(o.id);

    public bool HasSyncMapObject(SyncableMapObject o) => mSyncMapObjects.ContainsKey(o.id);

    public void ClearSyncMapObjects() => mSyncMapObjects.Clear();

    public PhysicalBrokenClip? GetDestroyPiece(int spawnId) => mDestroyPieces.GetValueOrDefault(spawnId);

    /// <summary>The first piece with a number keeps it.</summary>
    public void AddDestroyPiece(PhysicalBrokenClip piece, int spawnId)
    {
        if (mDestroyPieces.TryAdd(spawnId, piece))
        {
            piece.Init(spawnId);
        }
    }

    /// <summary>Forgets the pieces; those that still fall stop.</summary>
    public void ClearDestroyPiece()
    {
        foreach (var piece in mDestroyPieces.Values)
        {
            if (piece != null && piece.GetComponent<Rigidbody>() is { } body)
            {
                body.isKinematic = true;
            }
        }
        mDestroyPieces.Clear();
    }

    /// <summary>Forgets what belonged to the last level; the players stay.</summary>
    public static void ClearWhenLoadScene()
    {
        if (ins is { } live)
        {
            live.ClearSyncMapObjects();
            live.ClearSyncObjects();
            live.ClearDestroyPiece();
        }
    }

    /// <summary>The host has broken a piece.</summary>
    public void SyncGameDestroyPiece(int spawnId, Vector3 force, float multiplier)
    {
        if (GetDestroyPiece(spawnId) is { } piece && piece != null)
        {
            piece.SyncBroken(force, multiplier);
        }
    }
}
