using Client.Multiplayer;
using Client.Player;
using Wire.Battle;

namespace Client.MapObjects;

/// <summary>
/// Adds new pieces to the level. The lower 16 bits of its command are the index of the entry to create; the upper ones may contain the last id
/// of a created piece, so that all clients continue from there.
/// </summary>
public class MapObjectSpawn : SyncableMapObject
{
    private const float MinForce = 0.01f;
    private const int EntryBits = 16;

    /// <summary>Whether the first entry follows the last.</summary>
    public bool isLoop = true;
    public SpawnData[] mSpawnDatas = [];

    /// <summary>Seconds between two checks whether a piece has left the level.</summary>
    public float detectDestroyIntervalTime = 2;

    /// <summary>How far before the left, right, lower and upper edge of the level a piece is removed.</summary>
    public float[] determineBoundaryValues = [1.5f, 1.5f, 1.5f, 1.5f];

    private MapSceneRoot? _level;
    private int _command;

    public enum SpawnObjectType
    {
        MapObject,
    }

    [Serializable]
    public sealed class SpawnData
    {
        public SpawnObjectType eSpawnObjectType;

        /// <summary>The theme and name of the piece.</summary>
        public int themeID;
        public string prefabID = "";

        /// <summary>The position, rotation and scale of the piece.</summary>
        public Transform? spawnTransform;
        public GameObject? spawnEffectGameObject;
        public AudioClip? spawnEffectAudioClip;

        /// <summary>Seconds after the previous entry.</summary>
        public float spawnIntervalTime = 3;
        public float spawnForce = 100;

        /// <summary>The force is an explosion at the point <see cref="forceVector3"/>, not a push in its direction.</summary>
        public bool isExplosionForce;
        public Vector3 forceVector3 = Vector3.forward;
        public ForceMode eForceMode = ForceMode.VelocityChange;

        /// <summary>If this is 1, a piece with a <see cref="MapObjectMove"/> gets the speed <see cref="speedOfMapObjectMove"/>.</summary>
        public int dynamicModifyModuleType;
        public float speedOfMapObjectMove;
    }

    protected int currentSpawnIndex { get; set; }

    protected internal override bool ReplaysLastCommand => false;

    protected override void OnStart() => mSyncMapObjectType = SyncMapObjectType.Cmd;

    /// <summary>On the host: creates the piece of the entry with this index on all clients.</summary>
    protected void SendSpawnCommand(int entry) => SendMapCustomCmd(entry | (GetMaps()?.SpawnId ?? 0) << EntryBits);

    protected sealed override void OnSyncMapCustomCmd(int cmd)
    {
        var (index, lastSpawnId) = (cmd & (1 << EntryBits) - 1, cmd >> EntryBits);
        if (cmd < 0 || index >= mSpawnDatas.Length)
        {
            return;
        }
        if (lastSpawnId > 0 && GetMaps() is { } level)
        {
            level.SpawnId = lastSpawnId;
        }
        _command = cmd;
        SpawnEntry(index);
    }

    protected virtual void SpawnEntry(int index)
    {
        currentSpawnIndex = index;
        var entry = mSpawnDatas[index];
        if (entry.spawnTransform == null)
        {
            return;
        }
        if (entry.spawnEffectGameObject != null)
        {
            Instantiate(entry.spawnEffectGameObject, entry.spawnTransform.position, Quaternion.identity);
        }
        BattleSound.PlayAt(entry.spawnTransform.position, entry.spawnEffectAudioClip);
        if (MapLoader.ins is { } loader && loader.LoadMapObjectV1(entry.themeID, entry.prefabID) is { } template)
        {
            Spawn(entry, entry.spawnTransform, template);
        }
    }

    /// <summary>Returns the root of the level that this object is in.</summary>
    protected virtual MapSceneRoot? GetMaps()
    {
        if (_level == null)
        {
            _level = transform.root.GetComponent<MapSceneRoot>();
        }
        return _level;
    }

    private void Spawn(SpawnData entry, Transform spawnPoint, GameObject template)
    {
        var spawned = Instantiate(template, transform.parent);
        spawned.transform.position = spawnPoint.position;
        spawned.transform.localRotation = spawnPoint.localRotation;
        spawned.transform.localScale = spawnPoint.localScale;
        var syncables = spawned.GetComponentsInChildren<ISyncableObject>().OrderBy(syncable => syncable.Kind).ToArray();
        foreach (var syncable in syncables)
        {
            if (GetMaps() is { } level)
            {
                syncable.SetId(level.NextSpawnId());
            }
            syncable.SetLevelRunning(true);
            if (entry.dynamicModifyModuleType == 1 && syncable is MapObjectMove mover)
            {
                mover.SetSpeed(entry.speedOfMapObjectMove);
            }
        }
        spawned.AddComponent<AutoDestroyMapObjectSpawn>().Initialize(
            detectDestroyIntervalTime, determineBoundaryValues, syncables, IMatch.Live?.edgebox_gaming ?? new EdgeBoxGaming());
        GetMaps()?.Track(spawned);
        var command = new MapObjectCommand(id, _command);
        MultiPlayerMgr.ins?.Spawns.Record(spawned, () => command);
        if (entry.spawnForce > MinForce)
        {
            Push(entry, spawned);
        }
    }

    private static void Push(SpawnData entry, GameObject spawned)
    {
        foreach (var body in spawned.GetComponentsInChildren<Rigidbody>())
        {
            if (entry.isExplosionForce)
            {
                body.AddExplosionForce(entry.spawnForce, entry.forceVector3, explosionRadius: 1, upwardsModifier: 0, entry.eForceMode);
            }
            else
            {
                body.AddForce(entry.forceVector3 * entry.spawnForce, entry.eForceMode);
            }
        }
    }
}
