using EngineApi.Lua;

namespace Client.Data;

/// <summary>Members that scripts find in <see cref="StaticData"/>, but that only other people's scripts use.</summary>
public static class StaticDataExtras
{
    // The game doesn't know what these are for.
    public static int battle_season_map_lv = 1;
    public static int sphere_gen_num = 1;
    public static Rigidbody[]? rigidbodies;

    public static int GetClientVersionHotUpdateStatus() => (int)StaticData.ClientVersionHotUpdateStatus;

    /// <summary>Does nothing; kept for the scripts.</summary>
    public static void OnLoginOk(string uuid)
    {
    }

    /// <summary>Clears the skin parts of the last account. The scripts set those of the new one.</summary>
    public static void OnSwitchLoginOK(string old_uuid, string new_uuid) => StaticData.type_to_id = SkinParts.Create();

    public static bool HasSetWord() => StaticData.hasSetWord;

    /// <summary>Returns to the town.</summary>
    public static void BackToLogin() => SceneMgr.LoadLevel("GameLogin");

    /// <summary>Whether the player has a fighter now.</summary>
    public static bool SelfControllerExiting() => IFighterAppearance.Live?.HasLocalFighter == true;

    /// <summary>Whether older scripts may dress the player's fighter: only outside of rooms.</summary>
    public static bool CanLoadSkin() => IFighterAppearance.Live?.CanChooseClothes != false;

    [LuaHide]
    public static void SetLineRendererVisible(bool visible) => StaticData.LineRendererVisible = visible;

    public static void SetJointRendererVisibleVue(short visible) => StaticData.JointRenderVisibleVue = visible;

    /// <summary>Adds a part to those that the player wears; false if there is no such kind of part.</summary>
    public static bool SetSelfSkinId(int type, string id) => type != 0 && StaticData.type_to_id.Add(type, id);

    public static List<string>? GetSelfSkinId(int type) => type > 0 && type < StaticData.type_to_id.Length ? StaticData.type_to_id[type] : null;

    /// <summary>Adds a part to those that are being tried on; false if there is no such kind of part.</summary>
    public static bool SetTempSkin(int type, string id) => type != 0 && StaticData.type_to_id_temp.Add(type, id);

    /// <summary>Adds a skin to those that are being tried on.</summary>
    public static void Set3dTempSkin(int skinId) => StaticData.AddIfMissing(StaticData.s_tempSkinIds, skinId);

    public static void ClearTempSkin()
    {
        StaticData.type_to_id_temp = SkinParts.Create();
        StaticData.s_tempSkinIds.Clear();
    }

    /// <summary>Shows or hides another player's after-images.</summary>
    public static void SetPlayerInfoVisible(string uuid, bool visible)
    {
        if (StaticData.otherPlayerSkinInfo.TryGetValue(uuid, out var info))
        {
            info.LineRendererVisible = visible;
        }
    }

    /// <summary>Throws if the player is known already.</summary>
    public static void AddOtherPlayerSkinInfo(string uuid, PlayerSkinInfo info) => StaticData.otherPlayerSkinInfo.Add(uuid, info);

    public static void RemoveOtherPlayerSkinInfo(string uuid)
    {
        StaticData.otherPlayerSkinInfo.Remove(uuid);
        StaticData.OtherUsed.Remove(uuid);
    }

    public static List<string> GetPlayerSkins(string uuid) => StaticData.otherPlayerSkinInfo.GetValueOrDefault(uuid)?.typetoid.GetIds() ?? [];

    public static void SetSingleSkinInfoVisible(bool visible)
    {
        if (StaticData.singleSkinInfo is not null)
        {
            StaticData.singleSkinInfo.LineRendererVisible = visible;
        }
    }

    public static void SetSingleJointRenderVisible(short visible)
    {
        if (StaticData.singleSkinInfo is not null)
        {
            StaticData.singleSkinInfo.JointRenderVisibleVue = visible;
        }
    }

    private static DailyTaskProgress Progress => StaticData.TaskProgress;

    public static bool t1melee_kill_1 { get => Progress.FreeForAllKill; set => Progress.FreeForAllKill = value; }

    public static bool t1melee_continue_kill_3 { get => Progress.FreeForAllTripleKill; set => Progress.FreeForAllTripleKill = value; }

    public static bool t2v2_kill_1 { get => Progress.TeamModeKill; set => Progress.TeamModeKill = value; }

    public static bool t2v2_continue_kill_3 { get => Progress.TeamTripleKill; set => Progress.TeamTripleKill = value; }

    public static bool t2v2_continue_kill2more_3 { get => Progress.TeamThirdMultiKill; set => Progress.TeamThirdMultiKill = value; }

    public static bool t2v2_team_win { get => Progress.TeamWin; set => Progress.TeamWin = value; }

    public static bool t2v2_team_lost { get => Progress.TeamLoss; set => Progress.TeamLoss = value; }

    public static bool t2v2_team_friend_win { get => Progress.TeamWinWithFriend; set => Progress.TeamWinWithFriend = value; }
}
