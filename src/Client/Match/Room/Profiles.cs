using System.Text.Json;
using Client.Core;
using Client.Data;
using Client.Player;
using Client.Script;
using Wire.Battle;

namespace Client.Match;

/// <summary>
/// Creates and applies profiles: a player's name, data and outfit. <see cref="PlayerProfile.Skins3d"/> has the ids of the worn skins,
/// <see cref="PlayerProfile.Skins"/> their parts.
/// </summary>
internal static class Profiles
{
    private const int MaxSeasonScore = 50_000;
    private const int SkinSlots = 20;

    /// <summary>Accounts whose outfit has been requested from the scripts since the app started.</summary>
    private static readonly HashSet<long> s_requestedOutfits = [];

    public static PlayerProfile CreateOwn(int seat)
    {
        var isTemporary = false;
        var skinIds = StaticData.Get3dSkinIds(ref isTemporary);
        var parts = StaticData.GetSelfSkins();
        var skinParts = Enumerable.Range(1, SkinSlots)
            .SelectMany(slot => (parts[slot] ?? []).Where(static id => id != "").Select(id => new WornSkin(slot, id)));
        return new PlayerProfile(StaticData.luuid, (byte)seat, StaticData.head, StaticData.name, StaticData.battle_name, (byte)StaticData.sex,
            StaticData.lv, StaticData.achieve, StaticData.JointRenderVisibleVue, [.. skinParts], StaticData.battle_season_t1_score,
            StaticData.colorId, isTemporary, [.. skinIds]);
    }

    public static bool AreSame(PlayerProfile? known, PlayerProfile received) => known is not null
        && known.Skins.AsSpan().SequenceEqual(received.Skins) && known.Skins3d.AsSpan().SequenceEqual(received.Skins3d)
        && known == received with { Skins = known.Skins, Skins3d = known.Skins3d };

    /// <summary>Passes a profile to the panel that introduces the players, if the mode has one. Also requests the outfits of other players.</summary>
    public static void NotifyScripts(PlayerInfo info, PlayerProfile? profile)
    {
        if (!info.IsSelf)
        {
            RequestOutfit(info);
        }
        if ((profile is not null ? JsonSerializer.Serialize(profile.Skins3d) : StaticData.GetAIData(info.id_in_room)?.skinIdsJson) is not { } skinIdsJson)
        {
            return;
        }
        object?[] identity = [info.id_in_room, info.base_info_sex, info.base_info_head_type, info.characterName,
            info.base_info_name, info.base_info_lv, info.base_achieve];
        object?[] looks = [info.color_id, info.uuid, skinIdsJson];
        var (name, values) = MatchSetup.CurrentMode switch
        {
            { IntroPanel: "" } => ("", Array.Empty<object?>()),
            { IsRace: true } => ("SyncParkourPreLoadingPlayerInfo", [.. identity, info.t1_score]),
            { HasTeams: true } => ("SyncTeam2V2PreLoadingPlayerInfo", [.. identity, .. looks, info.t1_score]),
            _ => ("SyncTeam1PreLoadingPlayerInfo", [.. identity, .. looks]),
        };
        if (name != "")
        {
            Base.Events.ins.FireLua("uib", name, values);
        }
    }

    public static void ApplyOwn(PlayerInfo info)
    {
        (info.base_info_name, info.characterName) = (StaticData.name, StaticData.battle_name);
        (info.base_info_head_type, info.base_info_sex, info.base_info_lv) = (StaticData.head, StaticData.sex, StaticData.lv);
        (info.base_achieve, info.t1_score) = (StaticData.achieve, StaticData.battle_season_t1_score);
    }

    /// <summary>Applies a bot's profile, which no client sends. The bot's name is translated.</summary>
    public static void Apply(AIPlayerStaticData bot, PlayerInfo info)
    {
        info.SetAccount(bot.uuid);
        (info.base_info_name, info.characterName) = (Language.Translate(bot.base_info_name), Language.Translate(bot.characterName));
        (info.base_info_head_type, info.base_info_sex, info.base_info_lv) = (bot.base_info_head_type, bot.base_info_sex, bot.base_info_lv);
        (info.base_achieve, info.is_skin_temp) = (bot.base_achieve, bot.is_skin_temp);
        info.t1_score = Math.Clamp(bot.battle_season_t1_score, 0, MaxSeasonScore);
        info.color_id = info.base_info_colorId = bot.base_info_color_id;
    }

    public static void Apply(PlayerProfile profile, PlayerRootScript fighter)
    {
        var info = fighter.info;
        (info.base_info_name, info.characterName) = (profile.Name, profile.BattleName);
        (info.base_info_head_type, info.base_info_sex, info.base_info_lv) = (profile.Head, profile.Sex, profile.Level);
        (info.base_achieve, info.is_skin_temp) = (profile.Achievement, profile.AreSkins3dTemporary);
        info.t1_score = Math.Clamp(profile.SeasonScore, 0, MaxSeasonScore);
        info.color_id = profile.Color;
        StaticData.CreateNewPlayerSKinInfo(info.uuid);
        foreach (var skin in profile.Skins)
        {
            if (skin.Slot is >= 1 and <= SkinSlots)
            {
                StaticData.SetPlayerSkinInfoPart(info.uuid, skin.Slot, skin.Skin);
            }
        }
        StaticData.SetPlayerJointVisibleVue(info.uuid, profile.VisibleLimbs);
        StaticData.SetPlayerSkin(info.uuid, false);
        Wardrobe.ApplyHeadgear(fighter, profile.Skins3d);
        fighter.GetComponentInChildren<CharacterMiscSet>(true)?.RefreshMiscSetting();
    }

    /// <summary>
    /// Requests a player's outfit from the scripts, since they may know more than the player's client sends. Done once, and again
    /// when the player first tries on new clothes.
    /// </summary>
    private static void RequestOutfit(PlayerInfo info)
    {
        if (!StaticData.OtherUsed.TryGetValue(info.uuid, out var status))
        {
            StaticData.OtherUsed[info.uuid] = status = new();
        }
        // m_HasSyncServer: the clothes that the player is trying on have been requested.
        if (info.luuid > 0 && !status.m_HasSyncServer && (s_requestedOutfits.Add(info.luuid) || info.is_skin_temp))
        {
            status.m_HasSyncServer = info.is_skin_temp;
            LuaMgr.ins?.CallGetPlayerWearingSkin(info.uuid, info.is_skin_temp);
        }
    }
}
