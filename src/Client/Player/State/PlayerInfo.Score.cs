using Client.Data;
using Client.Multiplayer;
using Client.Presentation;

namespace Client.Player;

/// <content>Kills, deaths, points and crowns.</content>
public sealed partial class PlayerInfo
{
    /// <summary>Bytes of one player's record in the host's statistics.</summary>
    public const int STATISTICS_PACK_TOTAL_SIZE = 40;

    [NotCloned] public long last_kill_timestamp;
    [NotCloned] public int kill_num;

    /// <summary>Kills since the player's last death.</summary>
    [NotCloned] public int kill_num_not_die;

    /// <summary>Kills in the current multi-kill: a row of kills, each within 8 seconds of the last one.</summary>
    [NotCloned] public int continue_kill_num;

    /// <summary>The number of finished multi-kills.</summary>
    [NotCloned] public int continue_kill2more_num;

    [NotCloned] public int score;

    /// <summary>How many levels in a row the player has won; in teams, each death begins a new row.</summary>
    [NotCloned] public int king_ids_num;

    /// <summary>How many levels the player has won in this match; in teams, only those that they survived. The last win may not be counted yet.</summary>
    [NotCloned] public int king_ids_num_total;
    [NotCloned] public int death_num;
    [NotCloned] public KingType king_type;

    /// <summary>The rank in the host's last snapshot, 0 for the best. In the results, it breaks ties between players with the same score.</summary>
    [NotCloned] public int SnapshotRank;

    /// <summary>Raised when the player's crown may have changed.</summary>
    public event Action<KingType>? CrownChanged;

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

    /// <summary>Reads this player's record, or skips that of another one.</summary>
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
        if (!IBattleConnection.Live.IsHost)
        {
            SyncKingType();
        }
    }

    /// <summary>Puts on the crown that the player deserves.</summary>
    public void SyncKingType()
    {
        if (MatchSetup.CurrentMode.IsTutorial)
        {
            return;
        }
        var previous = king_type;
        king_type = (controller.flyAble, kill_num_not_die >= 3, king_ids_num >= 2) switch
        {
            // Bosses wear no crown.
            (true, _, _) => KingType.None0,
            (_, true, true) => KingType.Purple3,
            (_, true, false) => KingType.Red1,
            (_, false, true) => KingType.Gold2,
            _ => KingType.None0,
        };
        SafeInvoker.CallAll(CrownChanged, king_type);
        if (king_type != KingType.None0 && king_type != previous)
        {
            AudioEffectMgr.ins?.PostAudioEvent(AudioEvents.king);
        }
    }

    /// <summary>Shows the points for killing this fighter, which rise above it.</summary>
    public void ShowDeathScore(int score)
    {
        var effect = EffectsLoader.ins?.LoadBattle("Death_score");
        if (effect != null)
        {
            effect.transform.position = controller.torsoTransform.position + new Vector3(0, 0.8f, -1.2f);
            effect.GetComponentInChildren<TextMesh>(true)!.text = $"+{score}";
        }
    }

    /// <summary>A coroutine that reports the crown again after a second.</summary>
    public System.Collections.IEnumerator DelayShow()
    {
        yield return new WaitForSeconds(1);
        SafeInvoker.CallAll(CrownChanged, king_type);
    }
}
