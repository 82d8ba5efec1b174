using System.Collections;
using Client.Cameras;
using Client.Core;
using Client.Data;
using Client.MapObjects;
using Client.Maps;
using Client.Match;
using Client.Net;
using Client.Player;
using Client.Presentation;

namespace Client.Modes;

/// <summary>
/// Runs a map without a room: builds it, adds the characters, and starts again after a fight. Each derived class gets its map from another source.
/// </summary>
public abstract class MapRunner : GameMgrExtensionBase
{
    /// <summary>The two scenes for players' maps. A race that reloads its map takes the other one (<see cref="GetNextMapIndex"/>).</summary>
    protected const int MapScene1 = 14;

    private const int MapScene2 = 15;

    /// <summary>Real seconds of the countdown, in which nobody can move.</summary>
    private const float CountdownSeconds = 1;

    /// <summary>Real seconds for which the last word of the countdown still covers the position of the hints.</summary>
    private const float LastCountdownWordSeconds = 0.7f;

    /// <summary>Real seconds from a death to the next try.</summary>
    private const float DeathViewSeconds = 2;

    /// <summary>Real seconds to wait for a published map.</summary>
    private const float DownloadTimeout = WebRequest.TimeOut;

    /// <summary>Real seconds for which a player who has finished a race is celebrated before anything else is shown.</summary>
    private const float FinishViewSeconds = 2.3f;

    private bool _isRetry;
    private string[] _opponentNames = [];

    protected GameMgr mgr { get; private set; } = null!;

    /// <summary>The scene to which this runner belongs.</summary>
    protected abstract string MainScene { get; }

    protected virtual string MapJson => MatchSetup.ForScenesWithoutRoom.MapJson;

    /// <summary>Whether the player is building the map.</summary>
    protected virtual bool IsOwnMap => false;

    /// <summary>The number of opponents, without whom there is nothing to win. In a race the player runs against the clock.</summary>
    protected virtual int BotCount => MatchSetup.CurrentMode.IsTutorial || IsRace ? 0 : 1;

    /// <summary>Whether the map is a race. One with a <c>map_expansion</c> is a large arena instead.</summary>
    protected bool IsRace => mgr.topSceneLevelInfo is { CurrentSerializeMap: { map_expansion: null, MapInfoMode: (int)MapGameMode.Parkour } };

    /// <summary>The number of the scene in which the map is loaded; 0 if none is.</summary>
    protected int mapindex { get; set; }

    protected bool HasLevel => mapindex != 0 && mgr.topSceneLevelInfo is { CurrentSerializeMap: not null, playerInitedPos.Length: > 0 };

    /// <summary>The other one of the two scenes.</summary>
    protected static int GetNextMapIndex(int index) => index == MapScene1 ? MapScene2 : MapScene1;

    public override MatchSetup TakeSetup() => MatchSetup.ForScenesWithoutRoom;

    public override void OnStart(GameMgr mgr)
    {
        this.mgr = mgr;
        StopAllCoroutines();
        StartCoroutine(Play());
    }

    public override void OnIsNetworkFalseKillPlayerDone()
    {
        StopAllCoroutines();
        CloseUp.ins?.StayIfActive();
        StartCoroutine(Reload());
    }

    public override void OnFinish(float time)
    {
        // The close-up stays visible behind the result panel.
        CloseUp.ins?.StayIfActive();
        StartCoroutine(NotifyResult(time, SaveBestTime(time)));
    }

    protected override void OnDestroy()
    {
        ShowWaitingNotice(false);
        foreach (var leftover in FindObjectsOfType<DestroyWhenSceneChanged>(true))
        {
            DestroyImmediate(leftover.gameObject);
        }
    }

    /// <summary>
    /// A coroutine that downloads the current version of a published map. After a death the same version is kept. If the download fails,
    /// <see cref="MapJson"/> is empty afterwards.
    /// </summary>
    protected IEnumerator Fetch(string id)
    {
        if (MatchSetup.ForScenesWithoutRoom is { CarriedScores.Length: > 0 } setup && setup.MapId == id)
        {
            yield break;
        }
        var isDone = false;
        SetMap("");
        var task = StartCoroutine(MapHttpTask.Download(id, SetMap, () => isDone = true, isQuiet: true));
        var start = Time.realtimeSinceStartup;
        while (!isDone && Time.realtimeSinceStartup - start < DownloadTimeout)
        {
            yield return null;
        }
        StopCoroutine(task);

        void SetMap(string json)
        {
            MatchSetup.ForScenesWithoutRoom = MatchSetup.ForScenesWithoutRoom with { MapId = id, MapJson = json };
            isDone = json.Length > 0;
        }
    }

    /// <summary>A coroutine that builds the map in one of the two scenes. If the map isn't playable, there is no level afterwards.</summary>
    protected IEnumerator LoadMap(int scene)
    {
        var loader = new LevelLoader(scene, builder => builder.LoadFromJson(MapJson, IsOwnMap));
        yield return loader.Load(mgr.edgebox_gaming);
        mapindex = loader.Level == null ? 0 : scene;
    }

    /// <summary>
    /// A coroutine that loads what is to be played. If there is no level afterwards, the player has been notified.
    /// </summary>
    protected virtual IEnumerator OpenMap()
    {
        yield return LoadMap(MapScene1);
        if (!HasLevel)
        {
            UIPopMsg.Show("地图解析失败，返回游戏大厅");
            SceneMgr.LoadLevel("GameLogin");
        }
    }

    /// <summary>Called when the player may move. The first time it shows the goal.</summary>
    protected virtual void OnPlayerReady()
    {
        if (!_isRetry)
        {
            ShowHint(IsRace ? "Reach the finish to win!" : "Knock your rival out, or off the edge!");
        }
    }

    /// <summary>Shows a hint as soon as the last word of the countdown has disappeared.</summary>
    protected void ShowHint(string text)
    {
        StartCoroutine(ShowLater());

        IEnumerator ShowLater()
        {
            yield return new WaitForSecondsRealtime(LastCountdownWordSeconds);
            UIPopMsg.ShowHint(text);
        }
    }

    /// <summary>Shows or hides the notice that a map is being loaded. The connection to the server has its own notice.</summary>
    protected static void ShowWaitingNotice(bool isShown) => Base.Events.ins.FireLua("ui", isShown ? "wait" : "hide_wait", "map");

    private IEnumerator Play()
    {
        ShowWaitingNotice(true);
        yield return OpenMap();
        ShowWaitingNotice(false);
        if (!HasLevel || mgr.topSceneLevelInfo is not { CurrentSerializeMap: not null } level)
        {
            yield break;
        }
        // Only the map's own start points: those added beside them are for full rooms.
        var count = Math.Min(level.playerInitedPos.Length, StartPositions.MapPointCount);
        var carriedScores = MatchSetup.ForScenesWithoutRoom.CarriedScores;
        _isRetry = carriedScores.Length > 0;
        MatchSetup.ForScenesWithoutRoom = MatchSetup.ForScenesWithoutRoom with { CarriedScores = [] };
        var shift = Random.Range(0, count);
        var names = _opponentNames = carriedScores.Length == BotCount + 1 ? [.. carriedScores.Skip(1).Select(static entry => entry.Name)]
            : ConfigLoader.ins!.GetConfig<ConfigBotNames>()!.Pick(BotCount);
        for (var index = 0; index <= names.Length; index++)
        {
            if ((index == 0 ? CharacterFactory.CreateLocal(1) : CharacterFactory.CreateBot(index + 1, names[..index])) is { } fighter)
            {
                fighter.MoveHipTo(StartPositions.GetHipPosition(level.FindStartPoint(StartPositions.GetStartPointNumber(index, count, shift))!.Value, fighter));
                fighter.SetFrozen(true);
                fighter.info.score = index < carriedScores.Length ? carriedScores[index].Score : 0;
                mgr.AddPlayer(fighter);
            }
        }
        if (IsRace)
        {
            Core.Extension.FetchComponent<ParkourGameMgr>(this).OnLevelLoaded();
        }
        mgr.SyncPlayDountDown();
        if (ParkourGameMgr.IsStoryMode)
        {
            ParkourGameMgr.ins?.EnableOfflineModeCountDown();
        }
        yield return new WaitForSecondsRealtime(CountdownSeconds);
        mgr.SyncStartGame(new LoadMapInfo(mapindex));
        OnPlayerReady();
    }

    /// <summary>Saves a new fastest time at once, in case the player leaves. Returns the one before this run.</summary>
    private float SaveBestTime(float time)
    {
        // The key contains the map's version: a changed race has no fastest time yet.
        var key = $"fastest_run_{MapIds.GetRevisionId(0, MapJson)}";
        var best = Preferences.GetFloat(key, float.PositiveInfinity);
        if (time < best)
        {
            Preferences.SetFloat(key, time);
            Preferences.Save();
        }
        return best;
    }

    private static IEnumerator NotifyResult(float time, float best)
    {
        yield return new WaitForSecondsRealtime(FinishViewSeconds);
        // Scripts may have sent the player back to the start.
        if (ParkourGameMgr.ins is { self_reach_final: true })
        {
            Base.Events.ins.FireLua("MapRunner", "FINISHED", UIParkourMode.ConvertFloatToTime(time), best <= time ? UIParkourMode.ConvertFloatToTime(best) : "");
        }
    }

    private IEnumerator Reload()
    {
        yield return new WaitForSecondsRealtime(DeathViewSeconds);
        MatchSetup.ForScenesWithoutRoom = MatchSetup.ForScenesWithoutRoom with
        {
            CarriedScores = [.. mgr.Players.Infos.OrderBy(static info => info.id_in_room)
                .Zip([StaticData.name, .. _opponentNames], static (info, name) => (name, info.score))],
        };
        SceneMgr.LoadLevel(MainScene);
    }
}
