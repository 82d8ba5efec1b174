using Client.Core;
using Client.Data;
using Client.Multiplayer;
using Client.Player;
using Client.Presentation;

namespace Client.Match;

/// <summary>Gives players their points for kills, crowns and won levels.</summary>
internal sealed class MatchScore(GameMgr match)
{
    /// <summary>Maximum whole seconds between two kills of a multi-kill.</summary>
    private const long MaxMultiKillInterval = 8;

    public int PointsForKill => match.Setup.FightRules?.KillGotScore ?? 1;

    public int PointsForLevel => match.Setup.FightRules?.KingGotScore ?? 3;

    /// <summary>
    /// Returns the points for a kill; null if the killer gets no credit. For a killed teammate it returns the points that each opponent gets for the crown.
    /// </summary>
    public int? RecordKill(PlayerInfo killer, PlayerRootScript victim)
    {
        if (victim == killer.controller || !victim.WasHurtRecently)
        {
            return null;
        }
        if (MatchSetup.CurrentMode.HasTeams && killer.controller.IsSameTeam(victim))
        {
            // Killing a teammate earns nothing, but the opponents get the points for the victim's crown.
            return AwardPointsForCrownToOpponents(victim);
        }
        killer.kill_num++;
        killer.kill_num_not_die++;
        UpdateMultiKill(killer, victim.info);
        var gain = PointsForKill + GetPointsForCrown(victim.info);
        AddPoints(killer, gain);
        AnnounceAndReward(killer);
        killer.SyncKingType();
        match.ScoreNotifier.NotifyAll();
        return gain;
    }

    /// <summary>Gives all opponents the points for the crown of a fighter whom none of them has killed. Returns the points for each.</summary>
    public int AwardPointsForCrownToOpponents(PlayerRootScript wearer)
    {
        var gain = 0;
        foreach (var other in match.characterAllList)
        {
            if (other != wearer && !other.IsSameTeam(wearer))
            {
                gain = GetPointsForCrown(wearer.info);
                AddPoints(other.info, gain);
            }
        }
        return gain;
    }

    public void AwardLevelPoints(PlayerInfo winner)
    {
        AddPoints(winner, PointsForLevel);
        match.ScoreNotifier.NotifyAll();
    }

    public void RecordDeath(PlayerInfo victim)
    {
        victim.has_play_ani = false;
        RecordFinishedMultiKill(victim);
        victim.kill_num_not_die = 0;
        victim.continue_kill_num = 0;
        // In duels, death_num is the number of lost lives, which the rules of the mode count.
        if (match.Rules.DuelLives is null)
        {
            victim.death_num++;
        }
        victim.SyncKingType();
        match.ScoreNotifier.NotifyAll();
    }

    private static int GetPointsForCrown(PlayerInfo wearer) => wearer.king_type switch
    {
        KingType.Red1 or KingType.Gold2 => 1,
        KingType.Purple3 => 2,
        _ => 0,
    };

    private static void UpdateMultiKill(PlayerInfo killer, PlayerInfo victim)
    {
        // Only the server's clock is the same for all clients of a room.
        var now = !IBattleConnection.Live.IsAlone ? Utils.GetServerTimestampSeconds() : (long)Time.realtimeSinceStartup;
        var interval = now - killer.last_kill_timestamp;
        killer.last_kill_timestamp = now;
        if (interval > MaxMultiKillInterval)
        {
            RecordFinishedMultiKill(killer);
            killer.continue_kill_num = 1;
            return;
        }
        if (++killer.continue_kill_num > 1)
        {
            Base.Events.ins.FireLua("uib", "continue_kill_num",
                killer.continue_kill_num, killer.uuid, killer.team_index, victim.uuid, victim.base_info_head_type);
        }
    }

    private static void RecordFinishedMultiKill(PlayerInfo killer)
    {
        if (killer.continue_kill_num > 1)
        {
            killer.continue_kill2more_num++;
        }
    }

    private void AnnounceAndReward(PlayerInfo killer)
    {
        if (killer.continue_kill_num is 2 or 3)
        {
            AudioEffectMgr.ins?.PostAudioEvent(killer.continue_kill_num == 2 ? AudioEvents.doubleKill : AudioEvents.tripleKill);
            match.mapStatistic?.RecordMultiKill();
        }
        if (PlayerRootScript.IsSelf(killer.controller))
        {
            KillRewards.AddRewards(killer);
        }
    }

    private void AddPoints(PlayerInfo player, int points)
    {
        player.score += points;
        if (MatchSetup.CurrentMode.HasTeams && player.controller.teamHolder is { } team)
        {
            match.team1Score += team.id == 1 ? points : 0;
            match.team2Score += team.id == 2 ? points : 0;
        }
    }
}
