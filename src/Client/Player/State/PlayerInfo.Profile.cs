namespace Client.Player;

/// <content>The player's profile, and the rewards that they get. The room and the match fill it.</content>
public sealed partial class PlayerInfo
{
    /// <summary>The name in battle.</summary>
    [NotCopied] public string characterName = "";

    /// <summary>The account's id as text.</summary>
    [NotCopied] public string uuid = "0";

    public bool IsSelf => PlayerRootScript.IsSelf(controller);

    [NotCopied] public int skinid = -1;
    [NotCopied] public int specialSkinid = -1;
    [NotCopied] public bool is_skin_temp;
    [NotCopied] public int color_id = 1;

    [NotCopied] public string base_info_name = "";
    [NotCopied] public int base_info_head_type;

    /// <summary>Another name by which scripts know the head.</summary>
    public int team_index => base_info_head_type;

    [NotCopied] public int base_info_sex;
    [NotCopied] public int base_info_lv;
    [NotCopied] public string base_achieve = "";

    [NotCopied] public int battle_season_score;
    [NotCopied] public int num_final_point;
    [NotCopied] public int ParkourTotalNum;
    [NotCopied] public int kingCount;
    [NotCopied] public int win_level_count;
    [NotCopied] public bool has_kill_boss;
    [NotCopied] public bool has_play_ani;
    [NotCopied] public bool hasSyncServer;

    [NotCopied] public int gen_coin;
    [NotCopied] public int gen_exp;
    [NotCopied] public int t1_score;
    [NotCopied] public int t1_score_gen;
    [NotCopied] public int exp_multi;
    [NotCopied] public float coin_extra;
    [NotCopied] public int battle_box_coin_gen;
    [NotCopied] public int pass_score_gen_now;
    [NotCopied] public int multi;

    public string battle_name => characterName;
}
