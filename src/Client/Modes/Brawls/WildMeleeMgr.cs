using System.Text.Json;
using Client.Core;
using Client.Hud;
using Client.Match;
using Client.Player;
using Client.Weapons;
using Wire.Battle;

namespace Client.Modes;

/// <summary>
/// A brawl or a duel: one level, and everybody comes back until his hearts are gone. At the end a black hole takes all the hearts of whomever it
/// gets. The host says who comes back where.
/// </summary>
public sealed class WildMeleeMgr : SceneSingleton<WildMeleeMgr>, IModeRules
{
    private const int BrawlHearts = 5;
    private const int DuelHearts = 3;

    /// <summary>Seconds from a death until he is back.</summary>
    private const int ReviveTime = 5;

    /// <summary>The server doesn't end a level that has just begun.</summary>
    private const float AskAgain = 1;

    private readonly HeartTable _hearts = new();
    private readonly List<(PlayerRootScript Who, float Since)> _waiting = [];
    private int _lastPlace;
    private float _sinceAsked;
    private int _secondsTold;
    private bool _wasSwallowed;

    /// <summary>Seconds before the end of the match in which the black hole rages.</summary>
    public static float BlockDurationTime { get; set; } = 10;

    /// <summary>The scripts have told what the match has brought.</summary>
    [NotCopied] public bool HasGetBattleResult { get; set; }

    public int MaxHerat { get; } = IsDuel ? DuelHearts : BrawlHearts;

    /// <summary>Those who left count too.</summary>
    public int Total => _hearts.Count;

    int? IModeRules.PlayerNum => Total;

    int? IModeRules.OwnPlace => PlayerRootScript.self is { } self ? GetRank(self.info.uuid) : null;

    bool IModeRules.IsWaitingForReward => !HasGetBattleResult;

    int? IModeRules.Lives => IsDuel ? MaxHerat : null;

    float? IModeRules.BlackHoleTime => BlockDurationTime;

    IEnumerable<PlayerInfo> IModeRules.Ranking => _hearts.Ranking.Where(static who => who != null);

    private static bool IsDuel => GameMgr.mode == BattleMode.T1PK;

    private static GameMgr Match => GameMgr.ins!;

    /// <summary>The best is 1.</summary>
    public int GetRank(string uuid) => Math.Max(1, 1 + _hearts.Ranking.ToList().FindIndex(who => who.uuid == uuid));

    public void AfterDeath(PlayerRootScript victim, bool hasLeft)
    {
        Protection.Remove(victim);
        TakeHearts(victim.info, 1);
        if (!hasLeft && ComesBack(victim))
        {
            _waiting.Add((victim, Time.time));
            TellReturn(victim, ReviveTime);
        }
    }

    public void SomeoneLeaves(PlayerRootScript who)
    {
        _hearts.Take(who.info, MaxHerat);
        if (_hearts[who.info] is not null)
        {
            Tell("SomeoOneQuit", who.info.uuid, 1);
        }
    }

    public bool ComesBack(PlayerRootScript who) => _hearts[who.info] is not 0;

    /// <summary>Somebody has come, or has told who he is.</summary>
    public void PlayersChanged()
    {
        // Everybody's hearts stand there.
        UIRankList.ins?.SetVisible(false);
        foreach (var who in Match.Players.All)
        {
            if (who != null && who.info != null)
            {
                _hearts.Add(who.info, MaxHerat);
                Tell("RefreshData", Describe(who.info));
            }
        }
    }

    /// <summary>The black hole has him. On all machines.</summary>
    public void SyncBlackHoleKillSomeone(long uuid)
    {
        if (Match.Players.All.Find(who => who != null && who.info.luuid == uuid) is { } who)
        {
            _wasSwallowed |= PlayerRootScript.IsSelf(who);
            TakeHearts(who.info, MaxHerat);
        }
    }

    /// <summary>The host lets somebody come back. On all machines.</summary>
    public void RelivePlayer(PlayerRootScript who, int place)
    {
        _waiting.RemoveAll(waiting => waiting.Who == who);
        TellReturn(who, 0);
        if (Match.topSceneLevelInfo?.StartPointOf(place + 1) is { } start && Revival.Bring(Match, who, start))
        {
            Revival.ShowAt(start);
        }
    }

    /// <summary>Everybody hears the same winner.</summary>
    public void MatchEnds()
    {
        if (_hearts.Ranking.FirstOrDefault() is { } winner)
        {
            Tell("BattleResult", 1, 0, winner.base_info_name, winner.id_in_room);
        }
    }

    internal static void Register(MessageRouter<MultiPlayerMgr> on)
    {
        on.On<BlackHoleKill>(static (_, kill) => ins?.SyncBlackHoleKillSomeone(kill.Uuid));
        on.On<PlayerRevived>(static (_, back) =>
        {
            if (ins is { } brawl && Match.Players.All.Find(who => who != null && who.info.luuid == back.Uuid) is { } who)
            {
                brawl.RelivePlayer(who, back.Place);
            }
        });
    }

    protected override void Awake()
    {
        base.Awake();
        Match.Rules = this;
        DarkCricleObject.Swallowed += Swallow;
    }

    protected override void Update()
    {
        TellTime();
        if (!IBattleLink.Live.IsHost || !Match.IsContested)
        {
            return;
        }
        _waiting.RemoveAll(static waiting => waiting.Who == null);
        if (_waiting is [var (who, since), ..] && Time.time - since >= ReviveTime)
        {
            var place = ChoosePlace();
            IBattleLink.Live.Send(new PlayerRevived(who.info.luuid, place));
            RelivePlayer(who, place);
        }
        _sinceAsked += Time.deltaTime;
        if (_hearts.IsDecided && _sinceAsked > AskAgain)
        {
            _sinceAsked = 0;
            IBattleLink.Live.Ask(new RoundOverRequest());
        }
    }

    protected override void OnDestroy()
    {
        DarkCricleObject.Swallowed -= Swallow;
        base.OnDestroy();
    }

    private static string Describe(PlayerInfo who) => JsonSerializer.Serialize(new
    {
        who.uuid,
        head = who.base_info_head_type,
        battle_name = who.battle_name.TrimEnd('\0'),
        role_name = who.base_info_name.TrimEnd('\0'),
        heart = ins?._hearts[who] ?? 0,
    });

    private static void Tell(string what, params object?[] values) => Base.Events.ins.FireLua("uib", "WildMelleMode_" + what, values);

    private static void TellReturn(PlayerRootScript who, int seconds)
    {
        if (PlayerRootScript.IsSelf(who))
        {
            Tell("ReliveTimer", seconds);
        }
    }

    private void TellTime()
    {
        if (Match.Clock is { Most: > 0 } clock && clock.Now != _secondsTold)
        {
            _secondsTold = clock.Now;
            Tell("SyncGameTime", clock.Now, clock.Left);
        }
    }

    /// <summary>On the host, just before it deals him the damage.</summary>
    private void Swallow(PlayerRootScript who)
    {
        if (_hearts[who.info] > 0)
        {
            IBattleLink.Live.Send(new BlackHoleKill(who.info.luuid, Utils.GetServerTimestampSeconds()));
            SyncBlackHoleKillSomeone(who.info.luuid);
        }
    }

    private void TakeHearts(PlayerInfo who, int hearts)
    {
        if (!_hearts.Take(who, hearts))
        {
            return;
        }
        if (IsDuel)
        {
            who.DeathNum += hearts;
        }
        var left = _hearts[who] ?? 0;
        Tell("SomeOneBeKill", who.uuid, left, MaxHerat);
        if (left == 0 && PlayerRootScript.IsSelf(who.controller))
        {
            UIMovementUI.TrySetActive(false);
            Tell("BattleResult", 0, _wasSwallowed ? 1 : 0);
        }
    }

    /// <summary>Not twice in a row at the same place, if there is another.</summary>
    private int ChoosePlace()
    {
        var places = Match.topSceneLevelInfo?.playerInitedPos.Length ?? 0;
        if (places < 2)
        {
            return 0;
        }
        var place = Random.Range(0, places - 1);
        return _lastPlace = place >= _lastPlace ? place + 1 : place;
    }
}
