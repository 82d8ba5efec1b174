using System.Collections;
using Client.Data;
using Client.Maps;
using Client.Weapons;
using EngineApi.Events;

namespace Client.MapObjects;

/// <summary>
/// On the root of every level: its start points, its weapon points, and the switch that holds it still until it begins. Of all loaded levels, the
/// newest is the one being played, or the next one.
/// </summary>
public sealed class SceneLevelInfo : ScriptBehaviour
{
    /// <summary>The loaded levels, from the oldest to the newest.</summary>
    private static readonly List<SceneLevelInfo> GlobalMapInfoList = [];

    private readonly List<BoxCollider> _colliders = [];
    private readonly List<Rigidbody> _rigidbodies = [];
    private readonly List<ISyncableObject> _syncables = [];
    private EditorWeaponSpawnPointTag[] _mapWeaponPoints = [];

    /// <summary>For levels that are built without a map document.</summary>
    private readonly List<WeaponSpawnPointFixed> _fixedWeaponPoints = [];

    /// <summary>Raised when play begins on this client: for latecomers and after a reload, in the middle of the level.</summary>
    public EngineEvent customEventForGameStart = new();

    public MapGameMode mode { get; private set; }

    /// <summary>The start points of the fighters, who take turns at them; the map's own ones come first.</summary>
    [NotCloned]
    public Transform[] playerInitedPos { get; private set; } = [];

    /// <summary>Whether rigid bodies move even while the level is held still.</summary>
    public bool DoNotChangeRigidobies;

    /// <summary>Builds the level from a map document; null in levels without one.</summary>
    public RuntimeSerialize? SerializeMapInfo { get; private set; }

    public Serializable.Map? CurrentSerializeMap => SerializeMapInfo == null ? null : SerializeMapInfo.CurrentSerializeMap;

    public static SceneLevelInfo? GetLatestMapInfo() => GetFromEnd(0);

    /// <summary>The level before the latest one; null if there is none.</summary>
    public static SceneLevelInfo? GetOldMapInfo() => GetFromEnd(1);

    public static void ClearMapInfos() => GlobalMapInfoList.Clear();

    public static void RemoveMapInfo(SceneLevelInfo root) => GlobalMapInfoList.Remove(root);

    public void RaiseGameStart() => customEventForGameStart.Invoke();

    /// <summary>The position of the start point with this number, counted from 1; null if there is none.</summary>
    public Vector3? FindStartPoint(int seat) =>
        seat >= 1 && seat <= playerInitedPos.Length && playerInitedPos[seat - 1] != null ? playerInitedPos[seat - 1].position : null;

    /// <summary>Collects the level's colliders, bodies and points; call it when the whole level is loaded.</summary>
    public void Init()
    {
        GetComponentsInChildren(true, _colliders);
        GetComponentsInChildren(true, _rigidbodies);
        // Triggers and kinematic bodies stay as they are when the level begins.
        _colliders.RemoveAll(static collider => collider.isTrigger);
        _rigidbodies.RemoveAll(static body => body.isKinematic);
        GetComponentsInChildren(true, _syncables);
        var weapons = transform.Find("WeaponSpawn");
        _mapWeaponPoints = CurrentSerializeMap?.weapon_spawn_points.IsValid() == true && weapons is not null
            ? weapons.GetComponentsInChildren<EditorWeaponSpawnPointTag>()
            : [];
        mode = CurrentSerializeMap?.MapInfoMode is var kind and >= 0 and <= 2 ? (MapGameMode)kind : MapGameMode.Normal;
        if (playerInitedPos.Length == 0 && GetComponentInChildren<EditorSpawnPointsRoot>() is { } spawn)
        {
            playerInitedPos = StartPositions.CreateForAllSeats(spawn.transform);
        }
    }

    /// <summary>False, and the world's origin, if there is no such point.</summary>
    public bool GetWeaponSpawnPoint(int index, out Vector3 position)
    {
        IReadOnlyList<Component> points = _mapWeaponPoints.Length > 0 ? _mapWeaponPoints : _fixedWeaponPoints;
        var known = index >= 0 && index < points.Count && points[index] != null;
        position = known ? points[index].transform.position : Vector3.zero;
        return known;
    }

    public void AddWeaponSpawnFixed(WeaponSpawnPointFixed point) => _fixedWeaponPoints.Add(point);

    /// <summary>The next weapon of every point, counted from 1; 0 for a point without weapons. Null if there are no points.</summary>
    public List<int>? GetRandomWeaponIndex() =>
        _mapWeaponPoints.Length > 0 ? [.. _mapWeaponPoints.Select(point => WeaponNumbers.ToOneBased(point.GetNextWeaponIndex()))]
        : _fixedWeaponPoints.Count > 0 ? [.. _fixedWeaponPoints.Select(point => WeaponNumbers.ToOneBased(point.GetNextIndex()))]
        : null;

    /// <summary>Preloads the weapons that can appear at the weapon points of the map.</summary>
    public IEnumerator AsyncPreWeapon()
    {
        yield return new WaitForEndOfFrame();
        yield return new WaitForEndOfFrame();
        if (WeaponsLoader.ins is { } loader)
        {
            yield return loader.PreLoad(_mapWeaponPoints.SelectMany(point => point.weapon_ids).Where(id => id >= 0).Distinct());
        }
    }

    /// <summary>Holds the level still: loose objects don't fall, and fighters pass through most of it.</summary>
    public void DisableCollider() => SetRunning(false);

    /// <summary>Starts the level.</summary>
    public void OpenPhysicsColliderEnable() => SetRunning(true);

    /// <summary>Stops the level's synchronized objects, but leaves the colliders as they are: fighters can still stand on the level.</summary>
    public void StopParts() => SetPartsRunning(false);

    protected override void Awake()
    {
        GlobalMapInfoList.Add(this);
        SerializeMapInfo = GetComponent<RuntimeSerialize>();
        if (SerializeMapInfo == null)
        {
            Init();
        }
    }

    protected override void Start() => StartCoroutine(AsyncPreWeapon());

    protected override void OnDestroy()
    {
        RemoveMapInfo(this);
        // Devices of the lowest class unload what only this level used.
        if (DevConfig.MemoryOrCpuUseageTypeIsTie && ResourcesMgr.ins is { } resources)
        {
            resources.HasAsyncClearTask = true;
        }
    }

    private static SceneLevelInfo? GetFromEnd(int back)
    {
        GlobalMapInfoList.RemoveAll(info => info == null);
        return GlobalMapInfoList.Count > back ? GlobalMapInfoList[^(back + 1)] : null;
    }

    private void SetRunning(bool running)
    {
        foreach (var collider in _colliders)
        {
            if (collider != null && ChangesUnlessMarked<DontChangeColliderWhenMapStart>(collider))
            {
                collider.isTrigger = !running;
            }
        }
        foreach (var body in DoNotChangeRigidobies ? [] : _rigidbodies)
        {
            if (body != null && ChangesUnlessMarked<DontChangeRigidbodyWhenMapStart>(body))
            {
                body.isKinematic = !running;
            }
        }
        SetPartsRunning(running);
    }

    private void SetPartsRunning(bool running)
    {
        foreach (var syncable in _syncables)
        {
            if (syncable is not Object { } obj || obj != null)
            {
                SafeInvoker.Call(() => syncable.SetLevelRunning(running));
            }
        }
    }

    // The parts of breakable walls stay in place until they are hit, whatever the level does.
    private static bool ChangesUnlessMarked<T>(Component component) where T : Component =>
        component.GetComponent<T>() == null && component.GetComponent<ISyncableObject>() is not { Kind: SyncableObjectKind.WallPiece };
}
