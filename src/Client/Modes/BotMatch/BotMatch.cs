using System.Collections;
using Client.App;
using Client.Data;
using Client.Match;
using Client.Player;

namespace Client.Modes;

/// <summary>
/// The player here against bots: level after level, and whoever stands last is king. After some levels the match is over, and the points
/// decide.
/// </summary>
public sealed class BotMatch : GameMgrExtensionBase
{
    /// <summary>Real seconds in which the last king is cheered.</summary>
    private const float FinalCheer = 2.5f;

    private const float LongestWait = 8;

    private const string DefaultName = "You";

    private readonly BotMatchSettings _settings = BotMatchSettings.Next;
    private readonly List<int> _unplayed = [];
    private GameMgr _match = null!;
    private int _levelsPlayed;

    /// <summary>Null while there is no such match.</summary>
    public static BotMatch? ins => GameMgr.ins?.ext as BotMatch;

    public override bool PlaysForTheCrown => true;

    /// <summary>The best first.</summary>
    public List<Standing> Standings =>
    [
        .. _match.characterAllList.Where(static who => who != null).Select(static who => who.info)
            .OrderDescending(PlayerInfo.CompareScoreDeathUUID)
            .Select(static who => new Standing
            {
                name = who.characterName,
                score = who.score,
                crowns = who.king_ids_num_total,
                kills = who.kill_num,
                color = who.myColor,
                isSelf = PlayerRootScript.IsSelf(who.controller),
            }),
    ];

    public override void OnStart(GameMgr mgr)
    {
        _match = mgr;
        GameMgr.mode = BattleMode.Team1;
        GameMgr.EntryMode = BattleEntryMode.T1Melee;
        var own = WCommonDefine.IsColorId(StaticData.colorId) ? StaticData.colorId : 1;
        var players = _settings.OnlyWatch ? 0 : 1;
        if (players > 0)
        {
            Join(Characters.MakeSelf(1), own, StaticData.name.Length > 0 ? StaticData.name : DefaultName);
        }
        var names = ConfigLoader.ins?.GetConfig<ConfigBotNames>()?.Pick(_settings.Bots) ?? new string[_settings.Bots];
        var kinds = RivalSkill.Cast(players > 0);
        for (var i = 0; i < _settings.Bots; i++)
        {
            var seat = players + 1 + i;
            StaticData.AIPlayerDict[seat] = new AIPlayerStaticData { id_in_room = seat, characterName = names[i], aiIndex = kinds[i % kinds.Length] };
            Join(Characters.MakeBot(seat), 1 + (own + i) % WCommonDefine.COLOR_MAX, names[i]);
        }
        _match.StartMatch(new LoadMapInfo(NextLevel()));
    }

    public override void OnLevelDecided(PlayerRootScript? king)
    {
        var kingId = king == null ? 0 : king.info.id_in_room;
        if (++_levelsPlayed < _settings.Rounds)
        {
            _match.ChangeSceneLevel(new LoadMapInfo(NextLevel(), kingId));
        }
        else
        {
            _match.EndMatch(kingId);
            if (!_settings.OnlyWatch)
            {
                RivalSkill.Learn(Standings[0].isSelf);
            }
            StartCoroutine(ShowStandings());
        }
    }

    protected override void Update()
    {
        // Whoever is out needn't watch for long.
        if (_match.GameHasStartForMap && PlayerRootScript.self is { info.isNotAlive: true })
        {
            _match.HurryUp(LongestWait);
        }
    }

    protected override void OnDestroy() => StaticData.ClearAIData();

    private static IEnumerator ShowStandings()
    {
        yield return new WaitForSecondsRealtime(FinalCheer);
        Base.Events.ins.FireLua("Game", "MATCH_OVER");
    }

    private void Join(PlayerRootScript? who, int colour, string name)
    {
        if (who == null)
        {
            return;
        }
        who.info.characterName = who.info.base_info_name = name;
        PlayerRootScript.SetColor(who, colour, who.info.layer);
        who.PutHipAt(new Vector3(0, 16, (who.info.id_in_room - 3) * -2));
        who.Hold(true);
        _match.AddPlayer(who);
    }

    /// <summary>None comes again before all others were there.</summary>
    private int NextLevel()
    {
        if (_settings.Level > 0)
        {
            return _settings.Level;
        }
        if (_unplayed.Count == 0)
        {
            _unplayed.AddRange(ConfigLoader.ins!.GetConfig<ConfigScene>()!.Levels.Select(static level => level.index));
            _unplayed.Remove(_match.CurrentLevelIndex);
        }
        var next = _unplayed[Random.Range(0, _unplayed.Count)];
        _unplayed.Remove(next);
        return next;
    }
}
