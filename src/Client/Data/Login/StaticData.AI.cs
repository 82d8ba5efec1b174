/*
 * Keeps the bots' profiles by seat in the match setup, not in fields here. Reads and writes pick
 * the same setup, the running one or else the next, so profiles set before a match come along when
 * its scene takes that setup. Each change builds a new immutable dictionary and stores it through
 * MatchSetup.SetBotProfiles.
 */
using System.Collections.Immutable;
using Server;

namespace Client.Data;

public static partial class StaticData
{
    /// <summary>The kind of bots that the scripts have requested.</summary>
    public static int ai_entry_mode;

    /// <summary>Only scripts use it.</summary>
    public static bool hasAiPlayer;

    private static ImmutableDictionary<int, AIPlayerStaticData> BotProfiles => (MatchSetup.Running ?? MatchSetup.Next).BotProfiles;

    public static void ClearAIData()
    {
        (hasAiPlayer, ai_entry_mode) = (false, 0);
        // Clear returns an empty dictionary and leaves the stored one as it is, so the result must
        // be stored back.
        MatchSetup.SetBotProfiles(BotProfiles.Clear());
    }

    /// <summary>
    /// SetItem replaces a profile already at that seat: after two calls for seat 2, only the second
    /// counts.
    /// </summary>
    public static void SetAIData(int id_in_room, long uuid, int base_info_head_type, string base_info_name, string battleName,
        int base_info_sex, int base_info_lv, int battle_season_t1_score, string base_achieve, byte base_info_color_id, bool is_skin_temp,
        string skinIdsJson, int aiIndex) =>
        MatchSetup.SetBotProfiles(BotProfiles.SetItem(id_in_room, new()
        {
            id_in_room = id_in_room,
            uuid = uuid,
            base_info_head_type = base_info_head_type,
            base_info_name = base_info_name,
            characterName = battleName,
            base_info_sex = base_info_sex,
            base_info_lv = base_info_lv,
            battle_season_t1_score = battle_season_t1_score,
            base_achieve = base_achieve,
            base_info_color_id = base_info_color_id,
            is_skin_temp = is_skin_temp,
            skinIdsJson = skinIdsJson,
            aiIndex = aiIndex,
        }));

    /// <summary>
    /// Null for a seat without a bot; GetAIConfigIndex then falls back to 1.
    /// </summary>
    public static AIPlayerStaticData? GetAIData(int id_in_room) => BotProfiles.GetValueOrDefault(id_in_room);

    /// <summary>Which <c>ConfigAI</c> record a bot follows.</summary>
    public static int GetAIConfigIndex(int id_in_room) =>
        id_in_room is >= 1 and <= RoomReservation.MaxSeats && GetAIData(id_in_room) is { } player ? player.aiIndex : 1;
}
