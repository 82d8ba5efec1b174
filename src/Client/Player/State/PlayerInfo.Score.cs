using Client.Core;
using Client.Data;
using Client.Links;
using Client.Match;

namespace Client.Player;

/// <content>Kills, deaths, points and crowns.</content>
public sealed partial class PlayerInfo
{
    /// <summary>Bytes of one player's record in the host's statistics.</summary>
    public const int STATISTICS_PACK_TOTAL_SIZE = 40;

    /// <summary>Real seconds in which a hit still explains a death.</summary>
    private const float LongestCredit = 3;

    /// <summary>Whole seconds between the kills of a streak.</summary>
    private const long LongestStreakPause = 8;

    [NotCopied] public long last_kill_timestamp;
    [NotCopied] public int kill_num;

    /// <summary>Since the player's last death.</summary>
    [NotCopied] public int kill_num_not_die;

    /// <summary>In the present streak.</summary>
    [NotCopied] public int continue_kill_num;

    /// <summary>How many streaks of two or more have ended.</summary>
    [NotCopied] public int continue_kill2more_num;

    [NotCopied] public int score;

    /// <summary>The points of the last <see cref="KillSelf"/>.</summary>
    [NotCopied] public int score_kill_self_delta;

    /// <summary>Levels in a row that the player won.</summary>
    [NotCopied] public int king_ids_num;

    [NotCopied] public int king_ids_num_total;
    [NotCopied] public int death_num;
    [NotCopied] public KingType king_type;

    /// <summary>Where the host last had the player, the best at 0; decides between those with as many points.</summary>
    [NotCopied] public int place_in_tally;

    /// <summary>The player's crown may have changed.</summary>
    public event Action<KingType>? CrownChanged;

    [NotCopied]
    public int DeathNum
    {
        get => death_num;
        set => death_num = Math.Min(value, IScoreRules.Live?.Lives ?? int.MaxValue);
    }

    private static int CrownPoints(PlayerRootScript fighter) => fighter.info.king_type switch
    {
        KingType.Red1 or KingType.Gold2 => 1,
        KingType.Purple3 => 2,
        _ => 0,
    };

    public void WriteStatistics(MMStream msg)
    {
        msg.WriteInt64(luuid);
        msg.WriteInt32(kill_num);
        msg.WriteInt32(kill_num_not_die);
        msg.WriteInt32(continue_kill_num);
        msg.WriteInt32(score);
        msg.WriteInt32(king_ids_num);
        msg.WriteInt64(last_kill_timestamp);
        msg.WriteInt32(king_ids_num_total);
    }

    /// <summary>A record of somebody else is skipped.</summary>
    public void ReadStatistics(MMStream msg)
    {
        if (msg.ReadInt64() != luuid)
        {
            msg.Skip(STATISTICS_PACK_TOTAL_SIZE - sizeof(long));
            return;
        }
        kill_num = msg.ReadInt32();
        kill_num_not_die = msg.ReadInt32();
        continue_kill_num = msg.ReadInt32();
        score = msg.ReadInt32();
        king_ids_num = msg.ReadInt32();
        last_kill_timestamp = msg.ReadInt64();
        king_ids_num_total = msg.ReadInt32();
        if (!IBattleLink.Live.IsHost)
        {
            SyncKingType();
        }
    }

    /// <summary>Puts on the crown that the player deserves.</summary>
    public void SyncKingType()
    {
        if (IScoreRules.Live is { HasCrowns: false })
        {
            return;
        }
        var previous = king_type;
        king_type = (controller.flyAble, kill_num_not_die >= 3, king_ids_num >= 2) switch
        {
            (true, _, _) => KingType.None0,
            (_, true, true) => KingType.Purple3,
            (_, true, false) => KingType.Red1,
            (_, false, true) => KingType.Gold2,
            _ => KingType.None0,
        };
        CrownChanged?.Invoke(king_type);
        if (king_type != KingType.None0 && king_type != previous)
        {
            IScoreRules.Live?.CrownWon(this);
        }
    }

    /// <summary>The player has killed somebody; false when the death isn't to their credit.</summary>
    public bool KillSomeone(PlayerRootScript? fighter)
    {
        if (fighter == null || fighter == controller || Time.realtimeSinceStartup - fighter.LastDamagerTimeStamp >= LongestCredit)
        {
            return false;
        }
        var rules = IScoreRules.Live;
        if (rules is { HasTeams: true } && controller.IsSameTeam(fighter))
        {
            PunishTeamKill(rules, fighter);
            return true;
        }
        kill_num++;
        kill_num_not_die++;
        CountStreak(fighter);
        Gain((rules?.KillGotScore ?? 1) + CrownPoints(fighter));
        rules?.KillCounted(this, fighter);
        SyncKingType();
        rules?.ScoresChanged();
        return true;
    }

    /// <summary>Points for the end of a crowned player, whoever brought it about.</summary>
    public void KillSelf(PlayerRootScript fighter)
    {
        if (fighter != controller)
        {
            score_kill_self_delta = CrownPoints(fighter);
            Gain(score_kill_self_delta);
        }
    }

    /// <summary>The player has won a level as its king.</summary>
    public void ImTheKing()
    {
        Gain(IScoreRules.Live?.KingGotScore ?? 3);
        IScoreRules.Live?.ScoresChanged();
    }

    public void Die()
    {
        has_play_ani = false;
        EndStreak();
        kill_num_not_die = 0;
        continue_kill_num = 0;
        // Where lives are counted, the loss of one is.
        if (IScoreRules.Live?.Lives is null)
        {
            death_num++;
        }
        SyncKingType();
        IScoreRules.Live?.ScoresChanged();
    }

    /// <summary>The points rise above the fighter.</summary>
    public void ShowDeathScore(int score)
    {
        var effect = EffectsLoader.ins?.LoadBattle("Death_score");
        if (effect != null)
        {
            effect.transform.position = controller.torsoTransform.position + new Vector3(0, 0.8f, -1.2f);
            effect.GetComponentInChildren<TextMesh>(true)!.text = $"+{score}";
        }
    }

    /// <summary>A task that shows the crown again after a second.</summary>
    public System.Collections.IEnumerator DelayShow()
    {
        yield return new WaitForSeconds(1);
        CrownChanged?.Invoke(king_type);
    }

    private static void PunishTeamKill(IScoreRules rules, PlayerRootScript victim)
    {
        if (victim.info.king_type == KingType.None0)
        {
            return;
        }
        foreach (var fighter in rules.Characters)
        {
            if (!victim.IsSameTeam(fighter))
            {
                fighter.info.KillSelf(victim);
            }
        }
    }

    private void CountStreak(PlayerRootScript victim)
    {
        // The machines of a room know only the server's clock in common.
        var now = !IBattleLink.Live.IsAlone ? Utils.GetServerTimestampSeconds() : (long)Time.realtimeSinceStartup;
        var pause = now - last_kill_timestamp;
        last_kill_timestamp = now;
        if (pause > LongestStreakPause)
        {
            EndStreak();
            continue_kill_num = 1;
            return;
        }
        if (++continue_kill_num > 1)
        {
            IScriptHost.Live?.CallGlobalEvent("uib", "continue_kill_num", continue_kill_num, uuid, team_index, victim.info.uuid, victim.info.base_info_head_type);
        }
    }

    private void EndStreak()
    {
        if (continue_kill_num > 1)
        {
            continue_kill2more_num++;
        }
    }

    private void Gain(int points)
    {
        score += points;
        if (controller.teamHolder is { } team)
        {
            IScoreRules.Live?.TeamScored(team, points);
        }
    }
}
