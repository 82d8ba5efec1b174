/*
 * Passes the order by score to the scripts, one event per fighter. Sync lets the rules, the
 * announcer and the subscribers react before it reads the order, then Notify chooses events by
 * team mode and by whose entry it is. The local player's last rank is kept between calls to detect
 * a move.
 */
using Client.Data;
using Client.Player;

namespace Client.Match;

/// <summary>Notifies the screen and the scripts of all players' scores, whenever they may have changed.</summary>
internal sealed class RankList(GameMgr match)
{
    /// <summary>
    /// Zero-based, from the last sync that listed the local player. It is -1 until then, so the
    /// first sync plays no animation.
    /// </summary>
    private int _ownRank = -1;

    /// <summary>
    /// Static, so handlers stay subscribed beyond one match until they are removed.
    /// </summary>
    public static event Action? Changed;

    public void Sync()
    {
        match.Rules.OnPlayersChanged();
        match.Announcer.OnScoresChanged(match);
        Guard.CallAll(Changed);
        if (match.Players.ByScore is { Count: > 0 } fighters)
        {
            Notify(fighters, MatchSetup.CurrentMode.HasTeams);
        }
    }

    /// <summary>Lets the scripts show the list from now on.</summary>
    public void Show() => Base.Events.ins.FireLua("UI", "UpdateRankListShow", match.characterAllList.Count, true);

    private void Notify(List<PlayerRootScript> fighters, bool areTeams)
    {
        if (!areTeams)
        {
            Base.Events.ins.FireLua("UI", "UpdateRankListShow", match.characterAllList.Count);
        }
        var (others, hasTeammates) = (0, false);
        for (var rank = 0; rank < fighters.Count; rank++)
        {
            var fighter = fighters[rank];
            if (PlayerRootScript.IsSelf(fighter))
            {
                Fire(areTeams ? "UpdateTeam2V2RankListSelf" : "UpdateRankListSelf", fighter, rank);
                if (_ownRank != -1 && _ownRank != rank)
                {
                    Base.Events.ins.FireLua("UI", "UpdateRankListSelfPlayAni");
                }
                _ownRank = rank;
            }
            else if (areTeams && match.Players.LocalFighter?.IsSameTeam(fighter) == true)
            {
                hasTeammates = true;
                Fire("UpdateTeam2V2RankListTeamMates", fighter, rank);
            }
            else
            {
                // Others are also numbered without gaps: if the local player has rank 1 of three
                // in a free-for-all, they get (0, 0) and (2, 1).
                Fire(areTeams ? "UpdateTeam2V2RankList" : "UpdateRankList", fighter, rank, others++);
            }
        }
        // Sent after the loop, which has to find out first whether a teammate is listed.
        if (areTeams)
        {
            Base.Events.ins.FireLua("UI", "UpdateRankListShowTeam", match.characterAllList.Count, hasTeammates);
        }

        void Fire(string name, PlayerRootScript fighter, params int[] ranks) =>
            Base.Events.ins.FireLua("UI", name, [fighter.info.score, fighter.info.base_info_name, fighter.info.base_info_head_type, .. ranks.Cast<object>()]);
    }
}
