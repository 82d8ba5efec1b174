/*
 * Runs a whole match on this client by acting as the match's room. OnStart seats the player and
 * the bots and loads the first level; from then on the match calls back through IRoom. A loaded
 * level leads to the countdown and its start, a request for a level to the next one or, once all
 * rounds are played, to the standings. OnStart has to come first, because the callbacks use the
 * match and the level order it sets.
 */
using System.Collections;
using Client.App;
using Client.Data;
using Client.Match;
using Client.Player;

namespace Client.Modes;

/// <summary>
/// The player here against bots: level after level, and whoever stands last is king. After some levels the match is over, and the points
/// decide. It is its own room.
/// </summary>
public sealed class BotMatch : GameMgrExtensionBase, IRoom
{
    /// <summary>Real seconds in which the last king is cheered.</summary>
    private const float FinalCheer = 2.5f;

    private const float CountDown = 1;

    private const float LongestWait = 8;

    private const string DefaultName = "You";

    /// <summary>
    /// Taken once, when this object is created, so replacing BotMatchSettings.Next during a match
    /// affects only a later one.
    /// </summary>
    private readonly BotMatchSettings _settings = BotMatchSettings.Next;
    private GameMgr _match = null!;
    private LevelOrder _levels = null!;
    private int _levelsPlayed;

    public override void OnStart(GameMgr mgr)
    {
        _match = mgr;
        _match.Room = this;
        // A fixed level becomes a list of one, which LevelOrder then repeats every round; 0 draws
        // from the whole table.
        _levels = new LevelOrder(_settings.Level > 0 ? [_settings.Level] : [.. ConfigLoader.ins!.GetConfig<ConfigScene>()!.Levels.Select(static level => level.index)]);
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
            // Bots sit behind the player: from seat 2 if someone plays, from seat 1 if not.
            var seat = players + 1 + i;
            StaticData.AIPlayerDict[seat] = new AIPlayerStaticData { id_in_room = seat, characterName = names[i], aiIndex = kinds[i % kinds.Length] };
            Join(Characters.MakeBot(seat, names[i]), 1 + (own + i) % WCommonDefine.COLOR_MAX, names[i]);
        }
        _match.StartMatch(new LoadMapInfo(_levels.Next()));
    }

    void IRoom.ReportLoaded(LoadMapInfo level) => StartCoroutine(Begin(level));

    void IRoom.RequestLevel(LoadMapInfo wish)
    {
        // Counts the level just finished. With 5 rounds, four requests load another level and the
        // fifth ends the match.
        if (++_levelsPlayed < _settings.Rounds)
        {
            _match.ChangeSceneLevel(new LoadMapInfo(_levels.Next(), wish.kingId));
            return;
        }
        _match.SyncGameRoundOver();
        if (!_settings.OnlyWatch)
        {
            RivalSkill.Learn(_match.Standings[0].isSelf);
        }
        StartCoroutine(ShowStandings());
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

    private IEnumerator Begin(LoadMapInfo level)
    {
        _match.SyncPlayDountDown();
        yield return new WaitForSecondsRealtime(CountDown);
        _match.SyncStartGame(level);
    }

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
        // Seats line up 2 units apart along z: seat 1 at 4, seat 3 at 0, seat 4 at -2.
        who.PutHipAt(new Vector3(0, 16, (who.info.id_in_room - 3) * -2));
        who.Hold(true);
        _match.AddPlayer(who);
    }
}
