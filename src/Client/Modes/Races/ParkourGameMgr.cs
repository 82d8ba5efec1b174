using System.Collections;
using Client.Cameras;
using Client.Core;
using Client.Data;
using Client.MapObjects;
using Client.Match;
using Client.Multiplayer;
using Client.Player;
using Wire.Battle;

namespace Client.Modes;

/// <summary>
/// The rules of a race over several levels, and its connection to the match and the other clients. Each client keeps the results by itself; the host decides
/// who has arrived, and synchronizes the clocks.
/// </summary>
public sealed partial class ParkourGameMgr : SceneSingleton<ParkourGameMgr>, IModeRules, IRace
{
    /// <summary>When a round's time is up, other clients wait this many seconds for the host's last messages before they close the round.</summary>
    private const float GraceSeconds = 1;

    /// <summary>When a round's time is up, the host waits this many seconds, since it records arrivals with a delay.</summary>
    private const float HostGraceSeconds = 0.2f;

    private readonly RaceRounds _rounds = new();
    private readonly RaceView _view = new();
    private readonly RunnersAtFinish _runnersAtFinish;
    private readonly RaceResults _results;

    private float _sinceSync;

    public ParkourGameMgr() => (_runnersAtFinish, _results) = (new(this), new(this));

    public bool IsOver => GameMgr.ins is { has_run_game_round_over: true };

    IRace IModeRules.Race => this;

    /// <summary>Whether the local player has arrived, or the round is over.</summary>
    public bool self_reach_final => _rounds.IsClosed || PlayerRootScript.self is { info.num_final_point: > 0 };

    public int RoundNum => _rounds.RoundNumber;

    public int playerNum => _rounds.FirstRoundPlayerCount;

    /// <summary>Real seconds since the round began.</summary>
    public float RoundSeconds => _rounds.Clock.Seconds;

    internal RaceStandings Standings => _rounds.Standings;

    IEnumerable<PlayerInfo> IModeRules.Ranking => Standings.Ranking().Where(static total => total.who != null).Select(static total => total.who.info);

    string IModeRules.TieBreakText => "Same score, but faster";

    /// <summary>A player who has never arrived hasn't won, not even alone.</summary>
    int IModeRules.MinPointsToWin => 1;

    private static bool IsRunning => GameMgr.ins is { GameHasStartForMap: true };

    private static bool IsHost => IBattleConnection.Live.IsHost;

    private static bool IsInRoom => IBattleConnection.Live.IsNetwork;

    private static bool HasWaitingLatecomers => GameMgr.ins is { Members.HasWaitingLatecomers: true };

    private static List<PlayerRootScript> Players => GameMgr.ins?.characterAllList ?? [];

    /// <summary>The time in all rounds together; null for players who weren't there.</summary>
    public float? GetTotalTime(string uuid) => Standings.Totals.Find(total => total.who.info.uuid == uuid)?.time;

    /// <summary>Only hundredths count: smaller differences depend on the order in which the rounds were added up.</summary>
    RankingScore IModeRules.GetScore(PlayerInfo info) =>
        Standings.Totals.Find(total => total.who == info.controller) is { } total ? new(total.totalScore, -Utils.GetHundredths(total.time)) : default;

    /// <summary>Called when a level begins.</summary>
    public void GameStart()
    {
        CloseRound();
        _rounds.Start(Players);
        foreach (var fighter in Players)
        {
            fighter.info.num_final_point = 0;
            // The runner may have lit a checkpoint on the flight to the start.
            SyncMapObjectParkourRevivePoint.Find(fighter.info.parkour_revive_point_id)?.SetActive(false);
            fighter.info.parkour_revive_point_id = -1;
        }
        if (IsInRoom && IsHost)
        {
            IBattleConnection.Live.Send(new RaceRound(RoundNum,
                [.. Standings.Totals.Where(static total => total.who != null)
                    .Select(static total => new RaceScore(total.who.info.luuid, total.ScoreBeforeRound))]));
        }
        _sinceSync = 0;
        RaceView.Start(RoundNum);
    }

    /// <summary>Called when the local player has joined a running round: they watch until the next level.</summary>
    public void OnJoinedRunningRound()
    {
        _rounds.JoinRunningRound(Players);
        RaceView.Watch(RoundNum, Standings);
    }

    /// <summary>Restarts the clock after the map has been reloaded. The runner keeps their checkpoint, unless they had already arrived.</summary>
    public void Restart()
    {
        if (self_reach_final)
        {
            GameStart();
        }
        _rounds.Clock.Start();
    }

    /// <summary>Called when a level has been loaded, before it begins.</summary>
    public void OnLevelLoaded() => RaceView.Start(RoundNum);

    public void RechangeCamera() => RaceView.FollowRunner();

    /// <summary>Called when something has crossed the finish line.</summary>
    public void OnTriggerEnterFinalPoint(Collider other)
    {
        // Crates and bullets arrive too, but that doesn't count.
        if (IsOver || _rounds.IsClosed
            || other.GetComponentInParent<PlayerRootScript>() is not { info: { isNotAlive: false, num_final_point: 0 } } fighter)
        {
            return;
        }
        if (IsStoryMode)
        {
            if (PlayerRootScript.IsSelf(fighter) && _story.Arrive(RoundSeconds))
            {
                _runnersAtFinish.Add(fighter, rank: 1);
                // The close-up stays visible behind the result panel.
                CloseUp.ins?.StayIfActive();
            }
        }
        else if (IsInRoom && RoundSeconds <= RaceRounds.MinRoundSeconds)
        {
            if (PlayerRootScript.IsSelf(fighter))
            {
                UIPopMsg.ShowHint("The finish opens 15 seconds after the start. Cross it again then!");
            }
        }
        else if (IsHost)
        {
            StartCoroutine(RecordArrival(fighter, RoundSeconds));
        }
    }

    /// <summary>Applies the host's clock.</summary>
    public void SyncGameParkourSyncStatus(float seconds)
    {
        if (!IsHost && seconds > 0 && float.IsFinite(seconds))
        {
            _rounds.Clock.Start(seconds);
        }
    }

    /// <summary>Called when the host has reported an arrival.</summary>
    public void SyncReachFinalPoint(int id_in_room, float time)
    {
        if (!IsHost && !IsOver && time >= RaceRounds.MinRoundSeconds && float.IsFinite(time) && GameMgr.ins?.Players.GetBySeat(id_in_room) is { } fighter)
        {
            OnArrival(fighter, time);
        }
    }

    /// <summary>Applies the host's results at the start of a round.</summary>
    public void SyncParkourRoundNum(RaceRound round)
    {
        if (IsHost)
        {
            return;
        }
        if (round.Round > 0)
        {
            _rounds.RoundNumber = round.Round;
            UIParkourMode.ins?.SetCurrentRound(RoundNum, DevConfig.ParkourRoundNum);
        }
        foreach (var (uuid, score) in round.Scores)
        {
            if (Players.Find(fighter => fighter != null && fighter.info.luuid == uuid) is { } fighter)
            {
                Standings.SetScoreBeforeRound(fighter, score);
            }
        }
    }

    /// <summary>Ends the match. Further calls do nothing.</summary>
    public void SyncProcessGameResult() => GameMgr.ins?.SyncGameRoundOver();

    public void OnMatchEnding()
    {
        CloseRound();
        // The celebration for the winner of the race replaces that for the fastest runner of the last round.
        VictoryCelebration.Dismiss();
        _runnersAtFinish.ReleaseAll();
        // Hides the respawn countdown: players who are still dead aren't revived any more.
        OnRespawnScheduled(0);
    }

    public IEnumerator GetResultsCoroutine() => _results.Show();

    public void OnDeathCounted(PlayerRootScript victim, PlayerRootScript? killer, bool hasLeft)
    {
        if (!hasLeft)
        {
            CheckpointRespawn.ScheduleRespawn(GameMgr.ins!, victim);
        }
    }

    public bool CanBeRevived(PlayerRootScript fighter) => true;

    void ISnapshotPart.WriteTo(MMStream to) => RaceSnapshot.WriteTo(to, _rounds);

    void ISnapshotPart.ReadFrom(MMStream from) => RaceSnapshot.ReadFrom(from, _rounds, _runnersAtFinish);

    public bool TryHandleDeath()
    {
        if (IsStoryMode && !HasEndOfflineMode())
        {
            StartCoroutine(ShowUIWhenPlayerDeath());
            _story.IsCounting = false;
        }
        return IsStoryMode;
    }

    public void OnRespawnScheduled(int seconds) => UIParkourMode.ins?.StartCountDown5(seconds);

    public void OnRespawned()
    {
        if (IsStoryMode)
        {
            RechangeCamera();
        }
    }

    protected override void Awake()
    {
        base.Awake();
        if (GameMgr.ins is { } match)
        {
            match.Rules = this;
        }
        Net.BattleServer.HostChangeEvent += OnBeginHost;
        GameMgr.GameHasStartEvent += OnLevelChanged;
        SyncMapObjectParkourFinalPoint.Crossed += OnTriggerEnterFinalPoint;
        SyncMapObjectParkourRevivePoint.Reached += SetLastOfflineTime;
    }

    protected override void Update()
    {
        if (Time.timeScale == 0 && IBattleConnection.Live.IsAlone)
        {
            // A player who is alone can pause the game.
            _rounds.Clock.SkipFrame();
        }
        if (IsStoryMode)
        {
            _story.Update(OfflineModeEndTime);
        }
        else if (IsRunning)
        {
            if (IsInRoom)
            {
                UpdateRound();
            }
            if (!self_reach_final)
            {
                UIParkourMode.ins?.SetCurrentTime(RoundSeconds);
            }
        }
    }

    protected override void OnDestroy()
    {
        Net.BattleServer.HostChangeEvent -= OnBeginHost;
        GameMgr.GameHasStartEvent -= OnLevelChanged;
        SyncMapObjectParkourFinalPoint.Crossed -= OnTriggerEnterFinalPoint;
        SyncMapObjectParkourRevivePoint.Reached -= SetLastOfflineTime;
        GameSpeed.Release(this);
        base.OnDestroy();
    }

    /// <summary>Called when a level starts or ends. The finish disappears with its level, so the runners held there are released.</summary>
    private void OnLevelChanged(bool begins)
    {
        _runnersAtFinish.ReleaseAll();
        if (!begins && IsInRoom)
        {
            // Other clients may be faster, so that the round hasn't been closed here.
            CloseRound();
            if (IsRunning && Standings.FirstArrived.Alive() is { } first)
            {
                VictoryCelebration.Announce(GameMgr.ins!, [first]);
            }
        }
    }

    private void UpdateRound()
    {
        if (IsHost && (_sinceSync += Time.deltaTime) > DevConfig.ParkourSyncStatusInterval)
        {
            _sinceSync = 0;
            IBattleConnection.Live.Send(new RaceTime(RoundSeconds));
        }
        if (_rounds.IsFinalCountdownDue)
        {
            // Shows the remaining time from now on.
            UIParkourMode.ins?.ChangeTimeRevImage(1);
            StartFinalCountdown(isShown: !self_reach_final);
        }
        else if (_rounds.Update(IsHost ? HostGraceSeconds : GraceSeconds) && !IsOver)
        {
            CloseRound();
            EndRound();
        }
    }

    /// <summary>
    /// Records an arrival. Remote runners have crossed the line a little before their copies do so here. The host's own runners wait as long, so that arrivals
    /// are recorded in the right order.
    /// </summary>
    private IEnumerator RecordArrival(PlayerRootScript fighter, float time)
    {
        if (fighter.syncPlayer.Lag is var lag and > 0)
        {
            time = Math.Max(time - lag, RaceRounds.MinRoundSeconds);
        }
        else if (!IBattleConnection.Live.IsAlone)
        {
            yield return new WaitForSecondsRealtime(SyncablePlayer.RemoteLag);
        }
        // Each limb triggers the finish line, but only the first one counts.
        if (fighter != null && fighter.info.num_final_point == 0 && !_rounds.IsClosed)
        {
            // Keeps the order in which arrivals were reported, even if the connection's delay varies.
            time = Math.Max(time, Standings.LastArrivalTime);
            IBattleConnection.Live.Send(new RunnerFinished((byte)fighter.info.id_in_room, time));
            OnArrival(fighter, time);
        }
    }

    private void OnArrival(PlayerRootScript fighter, float time)
    {
        var rank = Standings.RecordArrival(fighter, time);
        if (rank == 0)
        {
            return;
        }
        fighter.info.num_final_point = rank;
        GameMgr.ins?.mapStatistic?.RecordArrival(time);
        UIParkourMode.ins?.SyncRankList(Standings.RoundResults);
        if (_rounds.IsClosed)
        {
            return;
        }
        if (fighter.info.isNotAlive)
        {
            // On the host the runner was revived in time to arrive.
            CheckpointRespawn.RespawnNow(GameMgr.ins!, fighter);
        }
        if (IsInRoom)
        {
            StartFinalCountdown(isShown: !fighter.IsLocalPlayer);
        }
        // Runners who have left are null.
        if (Players.TrueForAll(static runner => runner == null || runner.info.num_final_point > 0))
        {
            _rounds.EndFinalCountdown();
        }
        _runnersAtFinish.Add(fighter, rank);
        if (fighter.IsLocalPlayer)
        {
            _view.OnArrival(time, hasWon: rank == 1 && Players.Count > 1);
            if (!IsInRoom)
            {
                GameMgr.ins!.ext.Alive()?.OnFinish(time);
            }
        }
    }

    private void StartFinalCountdown(bool isShown)
    {
        if (_rounds.StartFinalCountdown() && isShown)
        {
            _view.CountDown();
        }
    }

    /// <summary>Closes the round; further calls in the same round do nothing.</summary>
    private void CloseRound()
    {
        if (_rounds.IsClosed)
        {
            return;
        }
        if (!self_reach_final)
        {
            RaceView.ShowTimeUp(Math.Max(RoundSeconds, Standings.LastArrivalTime), showsTitle: IsInRoom && Standings.IsRunner(PlayerRootScript.self));
        }
        _rounds.Close(Players.Count, HasWaitingLatecomers);
        _view.HideCountdown();
        UIParkourMode.ins?.SyncRankList(Standings.RoundResults);
    }

    /// <summary>Requests the next level, or ends the match after the last round. All clients do so, in case the host is gone.</summary>
    private void EndRound()
    {
        if (_rounds.HasNextRound(Players.Count, HasWaitingLatecomers))
        {
            StartCoroutine(RequestLevel());
        }
        else if (IsHost)
        {
            IBattleConnection.Live.Send(new RaceEnded());
            SyncProcessGameResult();
        }
        else
        {
            GameMgr.ins?.Clock.RequestEnd();
        }
    }

    /// <summary>Called when this client becomes the host, or no longer is: the previous host may have left before it requested the next level.</summary>
    private void OnBeginHost()
    {
        if (IsRunning && _rounds.IsClosed && !IsOver)
        {
            EndRound();
        }
    }

    private static IEnumerator RequestLevel()
    {
        var ended = GameMgr.ins!.Levels.Current;
        yield return new WaitForSeconds(1);
        // KillLocking means that a level change is already under way.
        if (GameMgr.ins is { KillLocking: false } match && match.Levels.Current == ended)
        {
            match.Levels.RequestNext(kingId: 0);
        }
    }
}
