namespace Client.Data;

/// <summary>A bot of the room, with the profile that it shows; <see cref="characterName"/> is a second name, for scripts.</summary>
public sealed class AIPlayerStaticData
{
    public int id_in_room;
    public long uuid;

    /// <summary>The number of the portrait.</summary>
    public int base_info_head_type;

    public string base_info_name = "";
    public string characterName = "";
    public int base_info_sex;
    public int base_info_lv;
    public int battle_season_t1_score;

    /// <summary>An achievement, as text for scripts, like <see cref="StaticData.achieve"/>.</summary>
    public string base_achieve = "";

    public byte base_info_color_id;

    /// <summary>Whether the bot only wears its skins for a time.</summary>
    public bool is_skin_temp;

    public string skinIdsJson = "";

    /// <summary>The number of the <c>ConfigAI</c> record that the bot follows.</summary>
    public int aiIndex;

    /// <summary>Not set by the game, which uses <see cref="battle_season_t1_score"/>.</summary>
    public int bs_t1_score;
}
