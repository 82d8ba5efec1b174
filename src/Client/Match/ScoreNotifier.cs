/*
 * Passes the current scores on to the rules, the announcer, the subscribers of Changed and finally
 * the scripts. NotifyAll runs these steps in order, and NotifyScripts then fires one event per
 * fighter, in the order of Roster.ByScore. Between calls only the local player's last rank is
 * kept, to detect when it changes.
 */
using Client.Data;
using Client.Player;

namespace Client.Match;

/// <summary>Notifies the screen and the scripts of all players' scores, whenever they may have changed.</summary>
internal sealed class ScoreNotifier(GameMgr match)
{
    /// <summary>
    /// Is -1 until the local player is first ranked, so that this doesn't play the animation: -1 to
    /// 2 is silent, 2 to 0 plays it, 0 to 0 doesn't.
    /// </summary>
    private int _ownRank = -1;

    /// <summary>
    /// Static, so subscribers stay attached across matches until they unsubscribe.
    /// </summary>
    public static event Action? Changed;

    public void NotifyAll()
    {
        match.Rules.OnPlayersChanged();
        match.Announcer.OnScoresChanged(match);
        SafeInvoker.CallAll(Changed);
        if (match.Players.ByScore is { Count: > 0 } fighters)
        {
            NotifyScripts(fighters, MatchSetup.CurrentMode.HasTeams);
        }
    }

    /// <summary>Lets the scripts show the ranking from now on.</summary>
    public void Show() => Base.Events.ins.FireLua("UI", "UpdateRankListShow", match.characterAllList.Count, true);

    private void NotifyScripts(List<PlayerRootScript> fighters, bool hasTeams)
    {
        if (!hasTeams)
        {
            Base.Events.ins.FireLua("UI", "UpdateRankListShow", match.characterAllList.Count);
        }
        // Counts only the fighters in the general list. If the local player is second of three
        // without teams, the others get rank 0 with row 0, and rank 2 with row 1.
        var (row, hasTeammates) = (0, false);
        for (var rank = 0; rank < fighters.Count; rank++)
        {
            var fighter = fighters[rank];
            if (PlayerRootScript.IsSelf(fighter))
            {
                Fire(hasTeams ? "UpdateTeam2V2RankListSelf" : "UpdateRankListSelf", fighter, rank);
                if (_ownRank != -1 && _ownRank != rank)
                {
                    Base.Events.ins.FireLua("UI", "UpdateRankListSelfPlayAni");
                }
                _ownRank = rank;
            }
            else if (hasTeams && match.Players.LocalFighter?.IsSameTeam(fighter) == true)
            {
                hasTeammates = true;
                Fire("UpdateTeam2V2RankListTeamMates", fighter, rank);
            }
            else
            {
                Fire(hasTeams ? "UpdateTeam2V2RankList" : "UpdateRankList", fighter, rank, row++);
            }
        }
        if (hasTeams)
        {
            // Comes after the loop, because only then is it known whether there are teammates.
            Base.Events.ins.FireLua("UI", "UpdateRankListShowTeam", match.characterAllList.Count, hasTeammates);
        }

        void Fire(string name, PlayerRootScript fighter, params int[] rankAndRow) =>
            Base.Events.ins.FireLua(
                "UI", name, [fighter.info.score, fighter.info.base_info_name, fighter.info.base_info_head_type, .. rankAndRow.Cast<object>()]);
    }
}
