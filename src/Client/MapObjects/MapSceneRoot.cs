using Client.Links;
using Client.Maps;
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

    private int _lastSpawnId = FirstSpawnId;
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

    /// <summary>The number of the next piece that the level makes; alike everywhere, since all make the same pieces in the same order.</summary>
    public int NextSpawnId() => _lastSpawnId = _lastSpawnId < LastSpawnId ? _lastSpawnId + 1 : FirstSpawnId;
}
