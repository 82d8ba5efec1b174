namespace Client.Player;

/// <content>The player's profile and rewards.</content>
public sealed partial class PlayerInfo
{
    /// <summary>A second name, passed on to scripts. The game itself shows <see cref="base_info_name"/>.</summary>
    [NotCloned] public string characterName = "";

    /// <summary>The account's id as text.</summary>
    [NotCloned] public string uuid = "0";

    public bool IsSelf => PlayerRootScript.IsSelf(controller);

    /// <summary>The object on the head; below 1 for none.</summary>
    [NotCloned] public int skinid = -1;
    /// <summary>1 if special levels may put a costume on the fighter; 0 for one whose skin covers the whole body.</summary>
    [NotCloned] public int specialSkinid = -1;
    /// <summary>True if the player only wears their skins for a time.</summary>
    [NotCloned] public bool is_skin_temp;
    [NotCloned] public int color_id = 1;

    [NotCloned] public string base_info_name = "";
    /// <summary>The icon that the player has chosen; 0 for the one in their color.</summary>
    [NotCloned] public int base_info_head_type;

    /// <summary>Another name of <see cref="base_info_head_type"/>.</summary>
    public int team_index => base_info_head_type;

    [NotCloned] public int base_info_sex;
    [NotCloned] public int base_info_lv;
    /// <summary>An achievement, as text for scripts.</summary>
    [NotCloned] public string base_achieve = "";

    /// <summary>Not used: the season score is <see cref="t1_score"/>.</summary>
    [NotCloned] public int battle_season_score;
    /// <summary>The rank in which the runner has reached the finish; 0 before.</summary>
    [NotCloned] public int num_final_point;
    /// <summary>Not used.</summary>
    [NotCloned] public int ParkourTotalNum;
    /// <summary>Not used.</summary>
    [NotCloned] public int kingCount;
    [NotCloned] public int win_level_count;
    [NotCloned] public bool has_kill_boss;
    /// <summary>Reset by each death, but not used otherwise.</summary>
    [NotCloned] public bool has_play_ani;
    /// <summary>Not used.</summary>
    [NotCloned] public bool hasSyncServer;

    /// <summary>The coins that the player has earned in this match.</summary>
    [NotCloned] public int gen_coin;
    /// <summary>The experience that the player has earned in this match.</summary>
    [NotCloned] public int gen_exp;
    /// <summary>The season score.</summary>
    [NotCloned] public int t1_score;
    /// <summary>What this match has added to the season score.</summary>
    [NotCloned] public int t1_score_gen;
    /// <summary>The multiplier of the experience, for the results.</summary>
    [NotCloned] public int exp_multi;
    /// <summary>Passed on to scripts; our server always sends 0.</summary>
    [NotCloned] public float coin_extra;
    /// <summary>The coins from a reward box after this match: only scripts award and read them.</summary>
    [NotCloned] public int battle_box_coin_gen;
    /// <summary>The "pass points" for this match: only scripts award and read them.</summary>
    [NotCloned] public int pass_score_gen_now;
    /// <summary>The multiplier of the "pass points", for the results.</summary>
    [NotCloned] public int multi;

    public string battle_name => characterName;
}
