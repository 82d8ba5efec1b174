using Client.Links;
using Client.Presentation;

namespace Client.MapObjects;

/// <summary>On the root of every level: numbers what is synchronised in it and sets the edges of the field.</summary>
public sealed class MapSceneRoot : ScriptBehaviour
{
    /// <summary>The last number that was given.</summary>
    public int id = 5;

    /// <summary>Pieces that the level makes while it runs have numbers of their own, so that they never take one that the host gives.</summary>
    private const int FirstSpawnId = 20_000;
    private const int LastSpawnId = short.MaxValue;

    /// <summary>So many of them lie about; on a floor without an end they would become thousands.</summary>
    private const int MostMade = 100;

    private readonly Queue<GameObject> _made = [];
    private int _lastMade = -1;
    private bool _hasAuto;

    /// <summary>The last number of the newest level; whatever appears later goes on from here.</summary>
    public static int CurrentMapDynamicSpawnIdBase { get; private set; }

    /// <summary>Works once for each level, when all of it is there. Without a field only the numbers are given.</summary>
    public void AutoLoadSyncable(EdgeBoxGaming? field)
    {
        if (_hasAuto)
        {
            return;
        }
        _hasAuto = true;
        foreach (var part in GetComponentsInChildren<ILevelPart>(true).OrderBy(part => part.Kind))
        {
            part.SetLevelNumber(++id);
        }
        CurrentMapDynamicSpawnIdBase = id;
        MultiPlayerMgr.ins?.ContinueSpawnIdsFrom(id);

        var info = GetComponent<SceneLevelInfo>();
        if (info == null)
        {
            return;
        }
        info.Init();
        if (field?.Fit(info) == true && Camera.main is { } camera && GetComponentInChildren<SceneLevelBackwardsRenderer>() is { } background)
        {
            background.CarryAlong(camera.transform);
        }
    }

    /// <summary>The last number of a piece that the level has made. The host tells it with each one, since latecomers haven't seen them all.</summary>
    public int SpawnId { get; set; } = FirstSpawnId;

    /// <summary>It has made a piece in this frame. Hundreds at once would hold up the game.</summary>
    public bool IsBusy => _lastMade == Time.frameCount;

    /// <summary>For each piece that it makes the oldest one goes, on all machines the same.</summary>
    public void Keep(GameObject piece)
    {
        _lastMade = Time.frameCount;
        _made.Enqueue(piece);
        if (_made.Count <= MostMade || _made.Dequeue().Alive() is not { } oldest)
        {
            return;
        }
        foreach (var part in oldest.GetComponentsInChildren<ILevelPart>())
        {
            part.ForgetLevelNumber();
        }
        Destroy(oldest);
    }

    public int NextSpawnId() => SpawnId = SpawnId < LastSpawnId ? SpawnId + 1 : FirstSpawnId;
}
