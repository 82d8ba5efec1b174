using Client.Core;
using Client.Data;
using Client.Match;
using Client.Multiplayer;
using Client.Player;

namespace Client.Ai;

/// <summary>Lets bots comment on events of the match with emotes, one at a time and after a moment.</summary>
public sealed class AIManager : ScriptBehaviour
{
    private const float SendInterval = 1;
    private const float DeathCommentDelay = 2;
    private const float ResultCommentDelay = 1;

    /// <summary>The next emote of each bot and the time at which it is due, by the bot's id.</summary>
    private readonly Dictionary<long, (string Facial, double Time)> _robotFacials = [];

    private ConfigAI.FacialInfoKVP? _facialConfig;
    private double _lastSendTime = double.NegativeInfinity;

    /// <summary>Null outside of a match.</summary>
    public static AIManager? Instance => GameMgr.ins is { } match ? match.FetchComponent<AIManager>() : null;

    /// <summary>Lets a bot comment that it has had nothing to do for a while.</summary>
    public static void IdleTimeOut(long uid) => Instance?.Enqueue(uid, EFacialCondition.IdleTimeOut, 0);

    /// <summary>A teammate has killed the victim: both comment, if they are bots.</summary>
    public static void DeadBecauseOfMember(PlayerRootScript victim, PlayerRootScript attacker)
    {
        Say(victim, EFacialCondition.DeadBecauseOfMember, DeathCommentDelay);
        Say(attacker, EFacialCondition.KillMember, DeathCommentDelay);
    }

    /// <summary>An opponent has killed the victim: each of the two may comment, if it is a bot.</summary>
    public static void DeadBecauseOfEnemy(PlayerRootScript victim, PlayerRootScript attacker)
    {
        Say(victim, EFacialCondition.DeadBecauseOfEnemy, DeathCommentDelay);
        Say(attacker, EFacialCondition.KillEnemy, DeathCommentDelay);
    }

    /// <summary>Called at the end of a free-for-all level: the winner comments, if it is a bot, and one of the losing bots may, too.</summary>
    public static void Team1RoundOver(PlayerRootScript? winner)
    {
        Say(winner, EFacialCondition.Win, ResultCommentDelay);
        var losers = GameMgr.ins?.characterAllList.FindAll(fighter => fighter != null && fighter.IsAI && fighter != winner) ?? [];
        if (losers.Count > 0)
        {
            Say(losers[Random.Range(0, losers.Count)], EFacialCondition.Lose, ResultCommentDelay);
        }
    }

    /// <summary>Called at the end of a level between teams: a bot of each team may comment.</summary>
    public static void Win(int winTeamId)
    {
        Instance?._robotFacials.Clear();
        var bots = GameMgr.ins?.characterAllList.FindAll(static fighter => fighter != null && fighter.IsAI) ?? [];
        Say(bots.Find(fighter => fighter.GetTeamId() == winTeamId), EFacialCondition.Win, ResultCommentDelay);
        Say(bots.Find(fighter => fighter.GetTeamId() != winTeamId), EFacialCondition.Lose, ResultCommentDelay);
    }

    /// <summary>Sets the bot's next emote; replaces a waiting one.</summary>
    public void Enqueue(long uid, EFacialCondition condition, float delay)
    {
        if (_facialConfig?[condition] is { Count: > 0 } choice && choice[Random.Range(0, choice.Count)] is var facial && facial is not ("0" or ""))
        {
            _robotFacials[uid] = (facial, Time.realtimeSinceStartup + delay);
        }
    }

    protected override void Awake() => _facialConfig = ConfigLoader.ins?.GetConfig<ConfigAI>("1")?.facialBehavior;

    protected override void Update()
    {
        var now = Time.realtimeSinceStartup;
        // The emotes wait until a level runs: they would be hidden during the victory celebration.
        if (IMatch.IsWaitingForLevel || now - _lastSendTime < SendInterval)
        {
            return;
        }
        foreach (var (uid, (facial, time)) in _robotFacials)
        {
            if (time <= now)
            {
                _robotFacials.Remove(uid);
                _lastSendTime = now;
                if (IBattleConnection.Live.IsHost)
                {
                    Emotes.Send(uid, facial);
                }
                return;
            }
        }
    }

    private static void Say(PlayerRootScript? fighter, EFacialCondition condition, float delay)
    {
        if (fighter != null && fighter.IsAI)
        {
            Instance?.Enqueue(fighter.info.luuid, condition, delay);
        }
    }
}
