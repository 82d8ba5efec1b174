using Client.Data;
using Client.Player;

namespace Client.Match;

/// <summary>The end of a match, and how everybody stands then.</summary>
internal sealed class Settlement(GameMgr match)
{
    /// <summary>The best first.</summary>
    public List<Standing> Standings =>
    [
        .. match.characterAllList.Where(static who => who != null).Select(static who => who.info)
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

    /// <summary>From now on deaths change nothing. The last level's king still gets his crown.</summary>
    public void Begin()
    {
        if (match.has_run_game_round_over)
        {
            return;
        }
        match.has_run_game_round_over = true;
        match.Clock.Stop();
        StaticData.ClearAIData();
        if (match.Levels.Wish is { } decided)
        {
            match.Players.Crown(decided.kingId);
        }
        FinalMoment.Show(match);
    }
}
