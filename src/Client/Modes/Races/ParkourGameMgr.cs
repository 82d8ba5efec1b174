using System.Collections;
using Client.Cameras;
using Client.Core;
using Client.Data;
using Client.Links;
using Client.MapObjects;
using Client.Match;
using Client.Player;
using Wire.Battle;

namespace Client.Modes;

/// <summary>
/// A race over several levels. Every machine keeps the book by itself; the host sees who arrives, sets the others' clocks and asks for the next
/// level.
/// </summary>
public sealed partial class ParkourGameMgr : SceneSingleton<ParkourGameMgr>, IModeRules, IRace
{
    /// <summary>Real seconds in which nobody can have run the whole way of a level that all share. Whoever runs alone may have built a short one.</summary>
    private const float ShortestRace = 15;

    /// <summary>No round lasts longer.</summary>
    private const float MostSeconds = 3600;

    /// <summary>Units that whoever often falls still gets on in a second.</summary>
    private const float SlowRunner = 5;

    /// <summary>The others give the host's word so much time to come before they close a round by themselves.</summary>
    private const float Patience = 1;

    private readonly RaceBook _book = new();
    private readonly FinishHooks _hooks;
    private readonly RaceResults _results;
    private readonly RaceClock _clock = new();
    private readonly ClosingTime _closing = new();

    private float _sinceSync;

    /// <summary>Everybody's time is up. A round begins and ends with its level, if not earlier.</summary>
    private bool _isClosed = true;

    public ParkourGameMgr() => (_hooks, _results) = (new FinishHooks(this), new RaceResults(this));

    public bool IsDecided => GameMgr.ins is { has_run_game_round_over: true };

    IRace IModeRules.Race => this;

    /// <summary>The player here has arrived, or the round is over.</summary>
    [NotCopied] public bool self_reach_final { get; private set; }

    /// <summary>From 1 on; above <see cref="DevConfig.ParkourRoundNum"/> after the last.</summary>
    [NotCopied] public int RoundNum { get; private set; } = 1;

    /// <summary>How many were there when the first round ended with another to follow; 0 before.</summary>
    [NotCopied] public int playerNum { get; private set; }

    /// <summary>Real seconds since the start.</summary>
    public float RaceTime => _clock.SinceRunBegan;

    internal RaceBook Book => _book;

    private bool IsAnother => RoundNum <= DevConfig.ParkourRoundNum && (Players.Count > 1 || GameMgr.ins is { Members.AreSomeWaiting: true });

    /// <summary>The time that the host has chosen; on a longer way than that nobody would ever arrive.</summary>
    internal static float LongestRound => Math.Max(DevConfig.ParkourMaxRoundTime,
        GameMgr.ins?.topSceneLevelInfo?.CurrentSerializeMap?.map_parkour?.Edges is { } way ? (way.Left - way.Right) / SlowRunner : 0);

    private static bool IsRunning => GameMgr.ins is { GameHasStartForMap: true };

    IEnumerable<PlayerInfo> IModeRules.Ranking => _book.Ranking().Where(static total => total.who != null).Select(static total => total.who.info);

    string IModeRules.SecondMerit => "As many points, but faster";

    /// <summary>Who has never arrived hasn't won, not even alone.</summary>
    int IModeRules.LeastToWin => 1;

    private static bool IsHost => IBattleLink.Live.IsHost;

    private static bool IsOnline => IBattleLink.Live.IsNetwork;

    private static List<PlayerRootScript> Players => GameMgr.ins?.characterAllList ?? [];

    /// <summary>In all rounds together; null for who wasn't there.</summary>
    public float? TotalTimeOf(string uuid) => _book.Totals.Find(total => total.who.info.uuid == uuid)?.time;

    Merit IModeRules.MeritOf(PlayerInfo info) =>
        _book.Totals.Find(total => total.who == info.controller) is { } total ? new(total.totalScore, -total.time) : default;

    /// <summary>A level begins.</summary>
    public void GameStart()
    {
        CloseRound();
        _clock.Begin();
        _book.BeginRound(Players);
        foreach (var fighter in Players)
        {
            fighter.info.num_final_point = 0;
            // On the way into place the runner may have flown through a checkpoint.
            SyncMapObjectParkourRevivePoint.Find(fighter.info.parkour_revive_point_id)?.SetActive(false);
            fighter.info.parkour_revive_point_id = -1;
        }
        UIParkourMode.ins?.SyncRankList([]);
        ShowRound();
        UIParkourMode.ins?.ChangeTimeRevImage(0);
        if (IsOnline && IsHost)
        {
            TellBook();
        }
        (_isClosed, _sinceSync) = (false, 0);
        _closing.Reset();
        self_reach_final = _hasCountDown10Start = false;
        RechangeCamera();
        UIMovementUI.TrySetActive(true);
    }

    /// <summary>The player here has come while the others run: they look about until the next level.</summary>
    public void Watch()
    {
        if (!_clock.IsSet)
        {
            // The host's word on it is still on its way.
            _clock.Begin();
        }
        _book.Watch(Players);
        _isClosed = false;
        ShowRound();
        UIParkourMode.ins?.SyncRankList(_book.Round);
        BattleCameras.ins?.WatchRace();
        UIMovementUI.TrySetActive(false);
    }

    /// <summary>On a fresh copy of the map. Runners who hadn't arrived yet keep their checkpoint.</summary>
    public void StartAgain()
    {
        if (self_reach_final)
        {
            GameStart();
        }
        _clock.BeginRun();
    }

    /// <summary>The next level stands, and everybody is flying into place.</summary>
    public void LevelArrives()
    {
        RechangeCamera();
        UIParkourMode.ins?.ReStart();
        ShowRound();
        UIParkourMode.ins?.SetCurrentTime(0);
    }

    /// <summary>For a new level: who has finished the last one, or came too late for it, has looked about freely.</summary>
    public void RechangeCamera()
    {
        if (BattleCameras.ins is { } cameras)
        {
            cameras.parkour_mode_viewer = false;
            cameras.EnableParkourCameraFollowCharacter();
        }
    }

    /// <summary>Something has crossed the finish line.</summary>
    public void OnTriggerEnterFinalPoint(Collider other)
    {
        // Crates and bullets arrive too, but that doesn't count.
        if (!IsHost || other.GetComponentInParent<PlayerRootScript>() is not { info: { isNotAlive: false, num_final_point: 0 } } fighter)
        {
            return;
        }
        if (IsStoryMode && !IsOnline)
        {
            if (PlayerRootScript.IsSelf(fighter))
            {
                FinishStory(fighter);
            }
        }
        else if (!_isClosed && !IsDecided)
        {
            if (!IsOnline || _clock.SinceBegin > ShortestRace)
            {
                IBattleLink.Live.Send(new RaceFinished((byte)fighter.info.id_in_room, RaceTime));
                Arrive(fighter, RaceTime);
            }
            else if (PlayerRootScript.IsSelf(fighter))
            {
                UIPopMsg.Show("起跑15秒后终点才开放，到时再冲一次！");
            }
        }
    }

    /// <summary>The host's clock.</summary>
    public void SyncGameParkourSyncStatus(float seconds)
    {
        if (!IsHost && seconds > 0 && float.IsFinite(seconds))
        {
            _clock.Begin(seconds);
        }
    }

    /// <summary>The host has seen somebody arrive.</summary>
    public void SyncReachFinalPoint(int id_in_room, float time)
    {
        if (!IsHost && !IsDecided && time >= ShortestRace && float.IsFinite(time) && GameMgr.ins?.Players.InSeat(id_in_room) is { } fighter)
        {
            Arrive(fighter, time);
        }
    }

    /// <summary>The host's book, at the start of a round.</summary>
    public void SyncParkourRoundNum(RaceRound round)
    {
        if (IsHost)
        {
            return;
        }
        if (round.Round > 0)
        {
            RoundNum = round.Round;
            ShowRound();
        }
        foreach (var (uuid, score) in round.Scores)
        {
            if (Players.Find(fighter => fighter != null && fighter.info.luuid == uuid) is { } fighter)
            {
                _book.SetScore(fighter, score);
            }
        }
    }

    /// <summary>The match is over. Whoever says it first, the results come once.</summary>
    public void SyncProcessGameResult() => GameMgr.ins?.SyncGameRoundOver();

    public void MatchEnds()
    {
        CloseRound();
        // The cheers for the last round's first make way for those for the winner of them all.
        Triumph.Dismiss();
        _hooks.ReleaseAll();
    }

    public IEnumerator ShowResults() => _results.Show();

    public void AfterDeath(PlayerRootScript victim, PlayerRootScript? hero, bool hasLeft)
    {
        if (!hasLeft)
        {
            Comeback.FromFall(GameMgr.ins!, victim);
        }
    }

    public bool ComesBack(PlayerRootScript fighter) => true;

    void IPicturePart.Describe(MMStream to)
    {
        to.WriteByte((byte)(IsRunning && _isClosed ? RoundNum - 1 : RoundNum));
        to.WriteFloat(RaceTime);
        _book.Describe(to);
        var onTheirWay = Players.FindAll(static fighter => fighter != null && fighter.info.parkour_revive_point_id > 0);
        to.WriteByte((byte)onTheirWay.Count);
        foreach (var fighter in onTheirWay)
        {
            to.WriteByte((byte)fighter.info.id_in_room);
            to.WriteInt32(fighter.info.parkour_revive_point_id);
        }
    }

    void IPicturePart.Learn(MMStream from)
    {
        RoundNum = Math.Max(1, (int)from.ReadByte());
        if (from.ReadFloat() is var time and >= 0 and < MostSeconds)
        {
            _clock.Begin(time);
        }
        _book.Learn(from, Players);
        for (var count = from.ReadByte(); count > 0; count--)
        {
            var (seat, checkpoint) = (from.ReadByte(), from.ReadInt32());
            MultiPlayerMgr.ins!.Past.WhenThere(_ => GameMgr.ins?.Players.InSeat(seat)?.info.parkour_revive_point_id = checkpoint);
        }
        MultiPlayerMgr.ins!.Past.WhenThere(_ =>
        {
            var place = 0;
            foreach (var arrival in _book.Round.Where(static arrival => arrival.time > 0))
            {
                arrival.who.info.num_final_point = ++place;
                _hooks.Take(arrival.who, arrival.who.info.num_final_point);
                _closing.Begin(isSeen: false);
            }
        });
    }

    public bool HoldsFallen()
    {
        if (IsStoryMode && !HasEndOfflineMode())
        {
            StartCoroutine(ShowUIWhenPlayerDeath());
            SetOfflineEnableTimeCount(0, 0);
        }
        return IsStoryMode;
    }

    public void ComesBackIn(int seconds) => UIParkourMode.ins?.StartCountDown5(seconds);

    public void CameBack()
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
        GameMgr.GameHasStartEvent += LevelChanges;
        SyncMapObjectParkourFinalPoint.Crossed += OnTriggerEnterFinalPoint;
        SyncMapObjectParkourRevivePoint.Reached += SetLastOfflineTime;
    }

    protected override void Update()
    {
        if (Time.timeScale == 0 && IBattleLink.Live.IsAlone)
        {
            // Whoever is alone may pause.
            _clock.Wait();
        }
        if (IsStoryMode && !IsOnline)
        {
            RunStoryClock();
        }
        else if (IsRunning)
        {
            if (IsOnline)
            {
                RunRound();
            }
            if (!self_reach_final)
            {
                UIParkourMode.ins?.SetCurrentTime(RaceTime);
            }
        }
    }

    protected override void OnDestroy()
    {
        Net.BattleServer.HostChangeEvent -= OnBeginHost;
        GameMgr.GameHasStartEvent -= LevelChanges;
        SyncMapObjectParkourFinalPoint.Crossed -= OnTriggerEnterFinalPoint;
        SyncMapObjectParkourRevivePoint.Reached -= SetLastOfflineTime;
        GameSpeed.Release(this);
        base.OnDestroy();
    }

    /// <summary>The finish goes with its level, and nobody shall go along.</summary>
    private void LevelChanges(bool begins)
    {
        _hooks.ReleaseAll();
        if (!begins && IsOnline)
        {
            // The others may be faster, so that nobody has closed the round here.
            CloseRound();
            if (IsRunning && _book.First.Alive() is { } first)
            {
                Triumph.Announce(GameMgr.ins!, [first]);
            }
        }
    }

    private void RunRound()
    {
        var time = RaceTime;
        _sinceSync += Time.deltaTime;
        if (_sinceSync > DevConfig.ParkourSyncStatusInterval)
        {
            _sinceSync = 0;
            if (IsHost)
            {
                IBattleLink.Live.Send(new RaceTime(time));
            }
        }
        if (!_closing.IsRunning)
        {
            if (time > LongestRound - ClosingTime.Seconds)
            {
                UIParkourMode.ins?.ChangeTimeRevImage(1);
                _closing.Begin(isSeen: !self_reach_final);
            }
        }
        else if (!_isClosed && !IsDecided && _closing.GoOn(IsHost ? 0 : Patience))
        {
            EndRound();
        }
    }

    private void Arrive(PlayerRootScript fighter, float time)
    {
        var place = _book.Arrive(fighter, time);
        if (place == 0)
        {
            return;
        }
        fighter.info.num_final_point = place;
        GameMgr.ins?.mapStatistic?.NoteArrival(time);
        UIParkourMode.ins?.SyncRankList(_book.Round);
        if (_isClosed)
        {
            return;
        }
        if (fighter.info.isNotAlive)
        {
            // Elsewhere the runner was back in time to arrive.
            Comeback.Now(GameMgr.ins!, fighter);
        }
        var isSelf = fighter.IsLocal;
        if (IsOnline)
        {
            _closing.Begin(isSeen: !isSelf);
        }
        if (place >= Players.Count)
        {
            _closing.Finish();
        }
        _hooks.Take(fighter, place);
        if (isSelf)
        {
            self_reach_final = true;
            UIParkourMode.ins?.StopAt(time);
            _closing.HideNumbers();
            RaceTitle.Show(place == 1 && Players.Count > 1 ? "Effects_NO1" : "Effects_finish", "parkour_win_text_01.wav");
            Base.Events.ins.FireLua("ui", "BattleMapComment_TriggerShow", "arriveTarget");
            BattleCameras.ins?.EnableParkourCameraSlider();
            UIMovementUI.TrySetActive(false);
            if (!IsOnline)
            {
                GameMgr.ins!.ext.Alive()?.OnFinish(time);
            }
        }
    }

    /// <summary>Whoever runs alone has only one.</summary>
    private void ShowRound()
    {
        if (IsOnline)
        {
            UIParkourMode.ins?.SetCurrentRound(RoundNum, DevConfig.ParkourRoundNum);
        }
    }

    /// <summary>Once for each round: whoever hasn't arrived gets nothing.</summary>
    private void CloseRound()
    {
        if (_isClosed)
        {
            return;
        }
        _isClosed = true;
        _book.CloseRound(LongestRound);
        _closing.HideNumbers();
        if (!self_reach_final)
        {
            UIParkourMode.ins?.StopAt(Math.Max(RaceTime, _book.LastTime));
        }
        if (IsOnline && !self_reach_final && _book.Runs(PlayerRootScript.self))
        {
            RaceTitle.Show("Effects_unfinished", "parkour_lose_text_01.wav");
        }
        self_reach_final = true;
        UIParkourMode.ins?.SyncRankList(_book.Round);
        RoundNum++;
        if (playerNum == 0 && IsAnother)
        {
            playerNum = Players.Count;
        }
    }

    /// <summary>The round, and what everybody had before it.</summary>
    private void TellBook() =>
        IBattleLink.Live.Send(new RaceRound(RoundNum,
            [.. _book.Totals.Where(static total => total.who != null).Select(static total => new RaceScore(total.who.info.luuid, total.ScoreBefore))]));

    private void EndRound()
    {
        CloseRound();
        GoOn();
    }

    /// <summary>Only the host has heard of all arrivals. What the others ask for counts when it says nothing.</summary>
    private void GoOn()
    {
        if (IsAnother)
        {
            StartCoroutine(AskForLevel());
        }
        else if (IsHost)
        {
            IBattleLink.Live.Send(new RaceResult());
            SyncProcessGameResult();
        }
        else
        {
            IBattleLink.Live.Ask(new RoundOverRequest());
        }
    }

    /// <summary>The last host may have left before going on.</summary>
    private void OnBeginHost()
    {
        if (IsRunning && _isClosed && !IsDecided)
        {
            GoOn();
        }
    }

    private static IEnumerator AskForLevel()
    {
        var ended = GameMgr.ins!.Levels.Current;
        yield return new WaitForSeconds(1);
        if (GameMgr.ins is { KillLocking: false } match && match.Levels.Current == ended)
        {
            match.Levels.AskForNext(0);
        }
    }
}
