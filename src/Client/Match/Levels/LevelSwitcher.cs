using System.Collections;
using System.Globalization;
using Client.Cameras;
using Client.Core;
using Client.Data;
using Client.MapObjects;
using Client.Maps;
using Client.Multiplayer;
using Client.Net;
using Client.Player;
using Client.Presentation;

namespace Client.Match;

/// <summary>
/// Changes from one level to the next, on the room's commands: the old level ends, the new one loads, the fighters fly to their start points, and it starts.
/// </summary>
internal sealed class LevelSwitcher(GameMgr match)
{
    /// <summary>Real seconds in which players can look at a new level.</summary>
    private const float PreviewSeconds = 1.8f;

    /// <summary>The latest level that the room has sent while another one was ending or loading.</summary>
    private LoadMapInfo? _queued;

    /// <summary>The level that is loading or about to start. Its king has won the last level, and gets the crown when this one starts.</summary>
    private LoadMapInfo? _upcoming;

    /// <summary>How many levels this king had won when the loading began. If it is more now, the host has sent the crown.</summary>
    private int? _kingsPreviousWins;

    public static event Action? CountdownStarted;

    /// <summary>Raised when a level has been loaded, with the id of its map if a player has made it, otherwise 0.</summary>
    public static event Action<long>? MapLoaded;

    /// <summary>The level that was loaded last. While another one is loading, it is still the old one.</summary>
    public LoadMapInfo Current { get; private set; } = LoadMapInfo.None;

    public LevelStage Stage
    {
        get;
        private set
        {
            if (value is LevelStage.Ending or LevelStage.Loading or LevelStage.Running)
            {
                match.NotifyLevelChange(value == LevelStage.Running);
            }
            field = value;
        }
    }

    /// <summary>This client's request for the next level; null until the current one is decided.</summary>
    public LoadMapInfo? PendingLevelRequest { get; private set; }

    /// <summary>
    /// The request or level whose king has won the last level but hasn't got the crown yet. Null if there is none, or if the host has already sent the crown:
    /// then the next level has started for the others.
    /// </summary>
    public LoadMapInfo? LevelWithPendingCrown => PendingLevelRequest ?? (GetKingsWins(_upcoming) == _kingsPreviousWins ? _upcoming : null);

    /// <summary>Called when the level is decided: requests the next one. Later calls for the same level do nothing.</summary>
    public void RequestNext(int kingId)
    {
        if (PendingLevelRequest is null)
        {
            PendingLevelRequest = LoadMapInfo.CreateRequest(kingId, Current.number);
            match.Room?.RequestLevel(PendingLevelRequest);
        }
    }

    /// <summary>Called when this client has become the host. The server may have ignored its earlier request.</summary>
    public void RepeatLevelRequest()
    {
        if (PendingLevelRequest is not null)
        {
            match.Room?.RequestLevel(PendingLevelRequest);
        }
    }

    /// <summary>
    /// Called when this client is no longer the host. It may have continued alone while its connection was interrupted, and its decisions
    /// from that time don't count. So it applies the next snapshot of the match as if it had just joined, and reloads the level if the server tells it to.
    /// </summary>
    public void RequestResync()
    {
        // Not in races, where dead runners are revived anyway.
        if (Stage == LevelStage.Running && match is { has_run_game_round_over: false, Rules.Race: null } && MultiPlayerMgr.ins is { } objects)
        {
            objects.LateJoin.AwaitsSnapshot = true;
            match.Room?.ReportLoaded(Current);
        }
    }

    /// <summary>Called when a snapshot shows that the level still runs: undoes an end that only this client has seen.</summary>
    public void ContinueLevel()
    {
        PendingLevelRequest = null;
        if (VictoryCelebration.ins is not null)
        {
            VictoryCelebration.Dismiss();
            match.Players.Release();
        }
    }

    /// <summary>
    /// Changes the level, after the current one has ended in slow motion. A client so slow that the others are a level ahead catches up later.
    /// </summary>
    public void ChangeTo(LoadMapInfo info)
    {
        match.Kills.EndLevelIfOver();
        match.mapStatistic?.Finish(match);
        if (Stage is LevelStage.Ending or LevelStage.Loading)
        {
            _queued = info;
            return;
        }
        if (Stage != LevelStage.Running)
        {
            // No level is running, so there is no end to show.
            Load(info);
            return;
        }
        Stage = LevelStage.Ending;
        FinalMoment.Show(match);
        // The close-up of the winner hides the level until the next one is in position.
        CloseUp.ins?.StayIfActive();
        match.StartCoroutine(LoadAfterSlowMotion(info));
    }

    /// <summary>Joins a level that others are already playing: it runs here, too, but no fighter is moved to a start point.</summary>
    public void Join(LoadMapInfo info)
    {
        Stage = LevelStage.Loading;
        MultiPlayerMgr.ins?.LateJoin.MarkLevelMissing();
        match.StartCoroutine(Enter(info));
    }

    /// <summary>
    /// Called when the level already runs on other clients: they have started before it was loaded here, or this client has requested their state
    /// (<see cref="RequestResync"/>). Messages that have arrived until then don't count, since the server sends everything again.
    /// </summary>
    public void CatchUpWithOthers()
    {
        if (match.topSceneLevelInfo is not { } level)
        {
            return;
        }
        if (Stage == LevelStage.Running)
        {
            match.StartCoroutine(ReplaceLevel(level));
            return;
        }
        Stage = LevelStage.Loading;
        MultiPlayerMgr.ins?.ClearSpawnWeapons();
        MultiPlayerMgr.ins?.LateJoin.MarkLevelMissing();
        match.Players.Freeze();
        match.Players.ReviveAll();
        OnLevelStarted();
        match.StartCoroutine(CatchUp(level, isSpectator: false));
    }

    /// <summary>Called when the minimized window is shown again, since it may have missed a level.</summary>
    public void LoadMissedLevel(LoadMapInfo info)
    {
        if (!match.KillLocking && (info.mapIndex, info.customsId, info.number) != (Current.mapIndex, Current.customsId, Current.number))
        {
            Load(info);
        }
    }

    public void Load(LoadMapInfo info)
    {
        match.mapStatistic?.Finish(match);
        Base.Events.ins.FireLua("ui", "BattleMapComment_ClearPanel");
        (PendingLevelRequest, _upcoming, _kingsPreviousWins) = (null, info, GetKingsWins(info));
        Stage = LevelStage.Loading;
        ClearObjects();
        match.topSceneLevelInfo?.DisableCollider();
        match.Players.Freeze();
        match.StartCoroutine(MoveToLevel(info));
    }

    public void CountDown()
    {
        BattleBgAudio.ins?.ChangeLevel();
        SafeInvoker.CallAll(CountdownStarted);
        AudioEffectMgr.ins?.PostAudioEvent(AudioEvents.gameStart);
    }

    public void StartLevel(LoadMapInfo info)
    {
        if (match.has_run_game_round_over)
        {
            // A script has ended the match on this client only.
            return;
        }
        match.Players.ReviveAll();
        match.Players.Crown(info.kingId);
        StartPlay();
        OnLevelStarted();
        MatchSnapshot.Send(match);
    }

    /// <summary>Removes weapons and other spawned objects of a level that another one replaces, and unregisters the rest.</summary>
    private static void ClearObjects()
    {
        MultiPlayerMgr.ins?.ClearSpawnWeapons();
        MultiPlayerMgr.ins?.ClearSpawnObjects();
        MultiPlayerMgr.ClearWhenLoadScene();
    }

    private int? GetKingsWins(LoadMapInfo? level) => match.Players.GetBySeat(level?.kingId ?? 0)?.info.king_ids_num_total;

    private void OnLevelStarted()
    {
        _upcoming = null;
        match.mapStatistic = BattleMapStatistic.Start(match);
        NotifyScripts(match.mapStatistic);
        if (match.topSceneLevelInfo is { mode: MapGameMode.Parkour })
        {
            match.characterAllList.ForEach(match.ParkourCanDamageFalse);
            match.Rules.Race?.GameStart();
        }
        match.Rules.OnLevelStarted();
    }

    private void StartPlay()
    {
        match.Announcer.OnLevelStarted();
        match.BlackHoles.OnLevelStarted();
        match.topSceneLevelInfo?.OpenPhysicsColliderEnable();
        match.Players.Release();
        Stage = LevelStage.Running;
        match.topSceneLevelInfo?.RaiseGameStart();
        MultiPlayerMgr.ins?.LateJoin.OnLevelStarted();
    }

    private static void NotifyScripts(BattleMapStatistic level)
    {
        Base.Events.ins.FireLua("ui", "BattleMapComment_SetMapId", level.mapId, level.mode);
        if (MatchSetup.CurrentMode.HasCustomRooms)
        {
            Base.Events.ins.FireLua("ui", "BattleMapComment_ShowInCreateRoom");
        }
    }

    private IEnumerator LoadAfterSlowMotion(LoadMapInfo info)
    {
        yield return new WaitForSecondsRealtime(FinalMoment.Duration);
        if (!match.has_run_game_round_over)
        {
            Load(info);
        }
    }

    private IEnumerator MoveToLevel(LoadMapInfo info)
    {
        ShrinkLeftovers();
        var old = match.topSceneLevelInfo;
        if (old != null)
        {
            LevelTransition.MoveOutOfTheWay(old);
        }
        var loader = CreateLoader(info);
        yield return Build(info, loader);
        if (loader.Level.Alive() is not { } level)
        {
            Skip(info);
            yield break;
        }
        if (match.has_run_game_round_over)
        {
            // After the match no new level appears.
            level.gameObject.SetActive(false);
            yield break;
        }
        OnLevelLoaded(level);
        FlyFightersToStartPoints(level);
        level.DisableCollider();
        yield return LevelTransition.Prepare(level);
        if (CloseUp.ins is { HidesLevel: true } closeUp)
        {
            LevelTransition.SwapInstantly(level, old);
            if (!match.has_run_game_round_over)
            {
                closeUp.Leave();
            }
        }
        else
        {
            match.StartCoroutine(LevelTransition.Arrive(level, old != null));
            if (old != null)
            {
                match.StartCoroutine(LevelTransition.LowerAndUnload(old));
            }
        }
        yield return new WaitForSecondsRealtime(PreviewSeconds);
        if (FollowOthers())
        {
            yield break;
        }
        Stage = LevelStage.Ready;
        match.Room?.ReportLoaded(info);
    }

    private IEnumerator Enter(LoadMapInfo info)
    {
        var loader = CreateLoader(info);
        yield return Build(info, loader);
        yield return CatchUp(loader.Level, isSpectator: true);
    }

    /// <summary>
    /// Reloads the level in place, since its changes on this client don't count, and then applies the events that the other clients have seen.
    /// </summary>
    private IEnumerator ReplaceLevel(SceneLevelInfo old)
    {
        var objects = MultiPlayerMgr.ins!;
        objects.Spawns.DestroyAll();
        ClearObjects();
        objects.LateJoin.MarkLevelMissing();
        ShrinkLeftovers();
        // The server sends the weapon of each fighter again.
        match.Players.All.ForEach(static fighter => fighter.Alive()?.aggress.GiveupArm());
        var loader = CreateLoader(Current);
        // In the new level all objects are in their initial state, and broken walls are whole. They mustn't push fighters about until the events are applied.
        GameSpeed.Hold(old, 0);
        try
        {
            yield return loader.Load(match.edgebox_gaming);
            if (loader.Level.Alive() is { } coming)
            {
                coming.DisableCollider();
                LevelTransition.MoveOutOfTheWay(coming);
            }
        }
        finally
        {
            GameSpeed.Release(old);
        }
        yield return objects.LateJoin.RemoveObjectsMissingOnHost();
        if (loader.Level.Alive() is { } level)
        {
            LevelTransition.SwapInstantly(level, old);
            level.OpenPhysicsColliderEnable();
            level.RaiseGameStart();
        }
        if (objects.LateJoin.AwaitsLevel)
        {
            objects.LateJoin.OnLevelStarted();
        }
    }

    /// <summary>Called when the level has been loaded here, and is already running on other clients.</summary>
    /// <param name="isSpectator">Whether the local player has come too late to take part.</param>
    private IEnumerator CatchUp(SceneLevelInfo? level, bool isSpectator)
    {
        yield return MultiPlayerMgr.ins?.LateJoin.RemoveObjectsMissingOnHost();
        if (FollowOthers())
        {
            yield break;
        }
        if (level == null)
        {
            Stage = LevelStage.Failed;
            yield break;
        }
        if (isSpectator)
        {
            OnLevelLoaded(level);
        }
        if (match.has_run_game_round_over)
        {
            // After the match no level starts any more.
            yield break;
        }
        if (level.mode == MapGameMode.Parkour)
        {
            // Runners who have died meanwhile have been revived by now.
            match.Players.ReviveAll();
        }
        StartPlay();
        if (isSpectator)
        {
            UIPopMsg.ShowHint("当前处于观战中");
            if (level.mode == MapGameMode.Parkour)
            {
                match.Rules.Race?.OnJoinedRunningRound();
            }
        }
    }

    /// <summary>Loads the level that the other clients have already reached; false if they are still in the one that was built here.</summary>
    private bool FollowOthers()
    {
        if (_queued is not { } queued)
        {
            return false;
        }
        _queued = null;
        Load(queued);
        return true;
    }

    private static LevelLoader CreateLoader(LoadMapInfo info) => new(info.mapIndex, builder => builder.Load(info.customsId));

    private IEnumerator Build(LoadMapInfo info, LevelLoader loader)
    {
        match.edgebox_gaming.SetActive(false);
        if (info.customsId > 0)
        {
            // Most maps have already been downloaded, since the room announces them.
            yield return MapHttpTask.AddDownloadTask(info.customsId.ToString(CultureInfo.InvariantCulture));
        }
        yield return loader.Load(match.edgebox_gaming);
        Current = info;
        SafeInvoker.CallAll(MapLoaded, info.customsId);
    }

    private void OnLevelLoaded(SceneLevelInfo level)
    {
        match.edgebox_gaming.SetActive(true);
        match.ext.Alive()?.OnLevelLoaded(level);
    }

    /// <summary>Called when a level can't be played. Requests another one from the room, unless it has already sent one.</summary>
    private void Skip(LoadMapInfo info)
    {
        if (!FollowOthers())
        {
            Debug.LogError($"Level {info.mapIndex} (map {info.customsId}) can't be played and is skipped.");
            Stage = LevelStage.Failed;
            match.Room?.RequestLevel(LoadMapInfo.CreateReplacement(info));
        }
    }

    private void FlyFightersToStartPoints(SceneLevelInfo level)
    {
        match.characterAllList.Sort(PlayerRootScript.Comparer);
        // In a server's room all clients have to agree. In a local match a random order gives the player varying neighbors.
        var fighters = match.characterAllList.OrderBy(_ => match.Setup.ServerRoom is null ? Random.value : 0).ToArray();
        for (var i = 0; i < fighters.Length; i++)
        {
            if (level.FindStartPoint(StartPositions.GetStartPointNumber(i, fighters.Length, Current.mapIndex + Current.kingId)) is { } position)
            {
                match.StartCoroutine(StartPointFlight.FlyTo(StartPositions.GetHipPosition(position, fighters[i]), fighters[i]));
            }
        }
    }

    private static void ShrinkLeftovers()
    {
        // Behind a close-up the shrinking is invisible, and the next level may replace this one within a moment.
        var time = CloseUp.ins is { HidesLevel: true } ? 0 : 1;
        foreach (var leftover in Object.FindObjectsOfType<DestroyWhenSceneChanged>())
        {
            leftover.FetchComponent<ShrinkWithTime>().time = time;
        }
    }
}
