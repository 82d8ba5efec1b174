using System.Text.Json;
using Client.Cameras;
using Client.Core;
using Client.Data;
using Client.Hud;
using Client.MapObjects;
using Client.Match;
using Client.Multiplayer;
using Client.Player;
using Client.Weapons;
using Wire.Battle;

namespace Client.Modes;

/// <summary>
/// The rules of brawls and duels: there is one level, in which players are revived until their hearts are gone. At the end a black hole takes all hearts from
/// those who fall in. The host decides who is revived where.
/// </summary>
public sealed class WildMeleeMgr : SceneSingleton<WildMeleeMgr>, IModeRules
{
    /// <summary>Seconds from a death until the fighter is revived.</summary>
    private const int ReviveTime = 5;

    private readonly HeartTable _hearts = new();
    /// <summary>Dead fighters who will be revived, and since when they have been waiting.</summary>
    private readonly List<(PlayerRootScript Fighter, double Since)> _reviveQueue = [];
    private int _lastSpawnIndex;
    private int _lastReportedSeconds;
    private bool _wasSelfSwallowed;

    /// <summary>Whether the scripts have reported the rewards of the match.</summary>
    [NotCloned] public bool HasGetBattleResult { get; set; }

    /// <summary>The number of hearts with which each player begins.</summary>
    public int MaxHerat { get; } = MatchSetup.CurrentMode.Hearts;

    /// <summary>The number of players, including those who have left.</summary>
    public int Total => _hearts.Count;

    int? IModeRules.PlayerNum => Total;

    int? IModeRules.OwnRank => PlayerRootScript.self is { } self ? GetRank(self.info.uuid) : null;

    bool IModeRules.IsWaitingForReward => !HasGetBattleResult;

    int? IModeRules.DuelLives => IsDuel ? MaxHerat : null;

    float? IModeRules.FinalHoleDuration => Match.Setup.FinalHoleDuration;

    IEnumerable<PlayerInfo> IModeRules.Ranking => _hearts.Ranking.Where(static info => info != null);

    RankingScore IModeRules.GetScore(PlayerInfo info) => _hearts.GetScore(info);

    void ISnapshotPart.WriteTo(MMStream to) => _hearts.WriteTo(to);

    void ISnapshotPart.ReadFrom(MMStream from)
    {
        _hearts.ReadFrom(from, MaxHerat);
        // If this client becomes the host, it has to revive the dead fighters.
        _reviveQueue.Clear();
        _reviveQueue.AddRange(Match.Players.All.Where(fighter => fighter != null && fighter.info.isNotAlive && CanBeRevived(fighter))
            .Select(static fighter => (fighter, Time.time)));
        if (PlayerRootScript.self is { } self)
        {
            UIMovementUI.TrySetActive(CanBeRevived(self));
            NotifyRespawn(self, _reviveQueue.Exists(waiting => waiting.Fighter == self) ? ReviveTime : 0);
        }
    }

    private static bool IsDuel => MatchSetup.CurrentMode.IsDuel;

    private static GameMgr Match => GameMgr.ins!;

    /// <summary>The best is 1.</summary>
    public int GetRank(string uuid) => Math.Max(1, 1 + _hearts.Ranking.ToList().FindIndex(info => info.uuid == uuid));

    public void OnDeath(PlayerRootScript victim, bool hasLeft) => TakeHearts(victim.info, 1);

    public void OnDeathCounted(PlayerRootScript victim, PlayerRootScript? killer, bool hasLeft)
    {
        SpawnProtection.Remove(victim);
        if (!hasLeft && CanBeRevived(victim))
        {
            _reviveQueue.Add((victim, Time.time));
            NotifyRespawn(victim, ReviveTime);
        }
    }

    public void OnPlayerLeaving(PlayerRootScript fighter)
    {
        _hearts.TakeHearts(fighter.info, MaxHerat);
        if (_hearts[fighter.info] is not null)
        {
            FireEvent("SomeoOneQuit", fighter.info.uuid, 1);
        }
    }

    public bool CanBeRevived(PlayerRootScript fighter) => _hearts[fighter.info] is not 0;

    public void OnPlayersChanged()
    {
        // A panel with all players' hearts replaces the rank list.
        UIRankList.ins?.SetVisible(false);
        var present = Match.Players.All.FindAll(static fighter => fighter != null && fighter.info != null);
        present.ForEach(fighter => _hearts.Add(fighter.info, MaxHerat));
        // Scripts receive the local player first. Spectators have no fighter.
        if (PlayerRootScript.self != null || Match.Setup.OnlyWatch)
        {
            foreach (var fighter in present.OrderByDescending(PlayerRootScript.IsSelf))
            {
                FireEvent("RefreshData", CreateJson(fighter.info));
            }
        }
    }

    /// <summary>Called on all clients when the black hole has swallowed a fighter.</summary>
    public void SyncBlackHoleKillSomeone(long uuid)
    {
        if (Match.Players.All.Find(fighter => fighter != null && fighter.info.luuid == uuid) is { } fighter)
        {
            _wasSelfSwallowed |= PlayerRootScript.IsSelf(fighter);
            // The fighter may already be waiting to be revived, after a death that only this client has seen.
            _reviveQueue.RemoveAll(waiting => waiting.Fighter == fighter);
            TakeHearts(fighter.info, MaxHerat);
        }
    }

    /// <summary>Called on all clients when the host revives a fighter.</summary>
    public void RelivePlayer(PlayerRootScript fighter, int index)
    {
        _reviveQueue.RemoveAll(waiting => waiting.Fighter == fighter);
        NotifyRespawn(fighter, 0);
        if (Match.topSceneLevelInfo?.FindStartPoint(index + 1) is { } start && LevelRespawn.Revive(Match, fighter, start))
        {
            LevelRespawn.ShowFlash(start);
            if (PlayerRootScript.IsSelf(fighter))
            {
                BattleCameras.ins?.JumpIfOutOfView(start);
            }
        }
    }

    /// <summary>Reports the same winner on all clients.</summary>
    public void OnMatchEnding()
    {
        if (_hearts.Ranking.FirstOrDefault() is { } winner)
        {
            FireEvent("BattleResult", 1, 0, winner.base_info_name, winner.id_in_room);
        }
    }

    internal static void Register(MessageRouter<MultiPlayerMgr> router)
    {
        router.On<BlackHoleKill>(static (_, kill) => ins?.SyncBlackHoleKillSomeone(kill.VictimUuid));
        router.On<PlayerRevived>(static (_, revived) =>
        {
            if (ins is { } brawl && Match.Players.All.Find(fighter => fighter != null && fighter.info.luuid == revived.Uuid) is { } fighter)
            {
                brawl.RelivePlayer(fighter, revived.SpawnPoint);
            }
        });
    }

    protected override void Awake()
    {
        base.Awake();
        Match.Rules = this;
        DarkCricleObject.Swallowed += KillByBlackHole;
    }

    protected override void Update()
    {
        NotifyTime();
        if (!Match.IsUndecided)
        {
            return;
        }
        _reviveQueue.RemoveAll(static waiting => waiting.Fighter == null);
        if (IBattleConnection.Live.IsHost && _reviveQueue is [var (fighter, since), ..] && Time.time - since >= ReviveTime)
        {
            var index = ChooseSpawnPoint();
            IBattleConnection.Live.Send(new PlayerRevived(fighter.info.luuid, index));
            RelivePlayer(fighter, index);
        }
        if (_hearts.IsDecided)
        {
            Match.Clock.RequestEnd();
        }
    }

    protected override void OnDestroy()
    {
        DarkCricleObject.Swallowed -= KillByBlackHole;
        base.OnDestroy();
    }

    private static string CreateJson(PlayerInfo info) => JsonSerializer.Serialize(new
    {
        info.uuid,
        seat = info.id_in_room,
        head = info.base_info_head_type,
        battle_name = info.battle_name.TrimEnd('\0'),
        role_name = info.base_info_name.TrimEnd('\0'),
        heart = ins?._hearts[info] ?? 0,
    });

    private static void FireEvent(string eventName, params object?[] values) => Base.Events.ins.FireLua("uib", "WildMelleMode_" + eventName, values);

    private static void NotifyRespawn(PlayerRootScript fighter, int seconds)
    {
        if (PlayerRootScript.IsSelf(fighter))
        {
            FireEvent("ReliveTimer", seconds);
        }
    }

    private void NotifyTime()
    {
        if (Match.Clock is { Duration: > 0 } clock && clock.Elapsed != _lastReportedSeconds)
        {
            _lastReportedSeconds = clock.Elapsed;
            FireEvent("SyncGameTime", clock.Elapsed, clock.Remaining);
        }
    }

    /// <summary>Called on the host, just before the black hole deals the damage.</summary>
    private void KillByBlackHole(PlayerRootScript fighter)
    {
        // After the match the black hole is still shrinking, but takes no more hearts.
        if (!Match.has_run_game_round_over && _hearts[fighter.info] > 0)
        {
            IBattleConnection.Live.Send(new BlackHoleKill(fighter.info.luuid, Utils.GetServerTimestampSeconds()));
            SyncBlackHoleKillSomeone(fighter.info.luuid);
        }
    }

    private void TakeHearts(PlayerInfo info, int hearts)
    {
        if (!_hearts.TakeHearts(info, hearts))
        {
            return;
        }
        if (IsDuel)
        {
            info.death_num = Math.Min(info.death_num + hearts, MaxHerat);
        }
        var remaining = _hearts[info] ?? 0;
        FireEvent("SomeOneBeKill", info.uuid, remaining, MaxHerat);
        if (remaining == 0 && PlayerRootScript.IsSelf(info.controller))
        {
            UIMovementUI.TrySetActive(false);
            FireEvent("BattleResult", 0, _wasSelfSwallowed ? 1 : 0);
        }
    }

    /// <summary>Chooses a random start point, but not the same one twice in a row if there are others.</summary>
    private int ChooseSpawnPoint()
    {
        // Only the map's own start points: those added beside them are for full rooms, and some lie on an edge.
        var count = Math.Min(Match.topSceneLevelInfo?.playerInitedPos.Length ?? 0, StartPositions.MapPointCount);
        if (count < 2)
        {
            return 0;
        }
        var index = Random.Range(0, count - 1);
        return _lastSpawnIndex = index >= _lastSpawnIndex ? index + 1 : index;
    }
}
