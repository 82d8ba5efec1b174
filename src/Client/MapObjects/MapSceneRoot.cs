using Client.Multiplayer;
using Client.Presentation;

namespace Client.MapObjects;

/// <summary>On the root of every level: gives the synchronized objects their ids and sets the edges of the field.</summary>
public sealed class MapSceneRoot : ScriptBehaviour
{
    /// <summary>The last assigned id.</summary>
    public int id = 5;

    /// <summary>Pieces that the level creates while it runs have their own range of ids, so that these never collide with ids that the host assigns.</summary>
    private const int FirstSpawnId = 20_000;
    private const int MaxSpawnId = short.MaxValue;

    /// <summary>The maximum number of created pieces at a time: where none fall out of the level, there would soon be thousands.</summary>
    private const int MaxSpawnedPieces = 100;

    private readonly Queue<GameObject> _spawned = [];
    private int _lastSpawnFrame = -1;
    private bool _isInitialized;

    /// <summary>The last id in the newest level; objects that are added later get higher ones.</summary>
    public static int CurrentMapDynamicSpawnIdBase { get; private set; }

    /// <summary>Assigns the ids, initializes the level, and fits the edge boxes to it, if given. Works once; call it when the whole level is loaded.</summary>
    public void AutoLoadSyncable(EdgeBoxGaming? edgeBoxes)
    {
        if (_isInitialized)
        {
            return;
        }
        _isInitialized = true;
        foreach (var syncable in GetComponentsInChildren<ISyncableObject>(true).OrderBy(syncable => syncable.Kind))
        {
            syncable.SetId(++id);
        }
        CurrentMapDynamicSpawnIdBase = id;
        MultiPlayerMgr.ins?.SetLastLevelObjectId(id);

        var info = GetComponent<SceneLevelInfo>();
        if (info == null)
        {
            return;
        }
        info.Init();
        // In a level with edges of its own the camera can move, and the background has to move with it.
        if (edgeBoxes?.Fit(info) == true && Camera.main is { } camera && GetComponentInChildren<SceneLevelBackwardsRenderer>() is { } background)
        {
            background.FollowCamera(camera.transform);
        }
    }

    /// <summary>The last id of a piece that the level has created. The host sends it with each piece, since latecomers have missed some.</summary>
    public int SpawnId { get; set; } = FirstSpawnId;

    /// <summary>Whether it has created a piece in this frame: hundreds at once would freeze the game.</summary>
    public bool HasSpawnedThisFrame => _lastSpawnFrame == Time.frameCount;

    /// <summary>Keeps track of a created piece, which is removed once <see cref="MaxSpawnedPieces"/> newer ones have been created.</summary>
    public void Track(GameObject piece)
    {
        _lastSpawnFrame = Time.frameCount;
        _spawned.Enqueue(piece);
        if (_spawned.Count <= MaxSpawnedPieces || _spawned.Dequeue().Alive() is not { } oldest)
        {
            return;
        }
        foreach (var syncable in oldest.GetComponentsInChildren<ISyncableObject>())
        {
            syncable.Unregister();
        }
        Destroy(oldest);
    }

    public int NextSpawnId() => SpawnId = SpawnId < MaxSpawnId ? SpawnId + 1 : FirstSpawnId;
}
