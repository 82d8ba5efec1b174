namespace Client.Data;

public static partial class StaticData
{
    /// <summary>Whether after-images are drawn behind the player's own fighter.</summary>
    public static bool LineRendererVisible = true;
    /// <summary>A bit for each limb that skins don't completely cover.</summary>
    public static short JointRenderVisibleVue = CONST.Config.JOINT_ALL_VISIBLE;

    /// <summary>The skins that the player wears.</summary>
    public static List<int> s_SkinIds = [];
    /// <summary>The parts of these skins, by the kind of part.</summary>
    public static List<string>?[] type_to_id = SkinParts.Create();

    /// <summary>Skins that are only being tried on.</summary>
    public static List<int> s_tempSkinIds = [];
    public static List<string>?[] type_to_id_temp = SkinParts.Create();

    public static Dictionary<string, PlayerSkinInfo> otherPlayerSkinInfo = [];
    /// <summary>Which steps of dressing other players are done, by the players' ids.</summary>
    public static Dictionary<string, PlayerSkinStatus> OtherUsed = [];

    /// <summary>The skin that was last requested for a tutorial character; null before the first.</summary>
    public static PlayerSkinInfo? singleSkinInfo;

    public static void SetLineRendererVisible(bool visible) => LineRendererVisible = visible;

    public static void SetJointRendererVisibleVue(short visible) => JointRenderVisibleVue = visible;

    /// <summary>Adds a part to those that the player wears; false if there is no such kind of part.</summary>
    public static bool SetSelfSkinId(int type, string id) => type != 0 && type_to_id.Add(type, id);

    public static List<string>? GetSelfSkinId(int type) => type > 0 && type < type_to_id.Length ? type_to_id[type] : null;

    public static void ClearSelfSkinid()
    {
        type_to_id = SkinParts.Create();
        s_SkinIds.Clear();
    }

    /// <summary>Adds a skin to those that the player wears.</summary>
    public static void Set3dSkinId(int skinId) => AddIfMissing(s_SkinIds, skinId);

    /// <summary>Adds a part to those that are being tried on; false if there is no such kind of part.</summary>
    public static bool SetTempSkin(int type, string id) => type != 0 && type_to_id_temp.Add(type, id);

    /// <summary>Adds a skin to those that are being tried on.</summary>
    public static void Set3dTempSkin(int skinId) => AddIfMissing(s_tempSkinIds, skinId);

    public static void ClearTempSkin()
    {
        type_to_id_temp = SkinParts.Create();
        s_tempSkinIds.Clear();
    }

    /// <summary>The parts that the player wears now. While any skin is being tried on, only the parts being tried on count.</summary>
    public static List<string>?[] GetSelfSkins() => s_tempSkinIds.Count > 0 ? type_to_id_temp : type_to_id;

    public static List<int> Get3dSkinIds(ref bool isTemp)
    {
        if (s_tempSkinIds.Count == 0)
        {
            return s_SkinIds;
        }
        isTemp = true;
        return s_tempSkinIds;
    }

    public static void CreateNewPlayerSKinInfo(string uuid) => otherPlayerSkinInfo[uuid] = new();

    public static void SetPlayerSkinInfoPart(string uuid, int type, string id) =>
        otherPlayerSkinInfo.GetValueOrDefault(uuid)?.typetoid.Add(type, id);

    /// <summary>Shows or hides another player's after-images.</summary>
    public static void SetPlayerInfoVisible(string uuid, bool visible)
    {
        if (otherPlayerSkinInfo.TryGetValue(uuid, out var info))
        {
            info.LineRendererVisible = visible;
        }
    }

    public static void SetPlayerJointVisibleVue(string uuid, short visible)
    {
        if (otherPlayerSkinInfo.TryGetValue(uuid, out var info))
        {
            info.JointRenderVisibleVue = visible;
        }
    }

    /// <summary>Throws if the player is known already.</summary>
    public static void AddOtherPlayerSkinInfo(string uuid, PlayerSkinInfo info) => otherPlayerSkinInfo.Add(uuid, info);

    public static void RemoveOtherPlayerSkinInfo(string uuid)
    {
        otherPlayerSkinInfo.Remove(uuid);
        OtherUsed.Remove(uuid);
    }

    public static void RemoveAllPlayerSkinInfo()
    {
        otherPlayerSkinInfo.Clear();
        OtherUsed.Clear();
    }

    public static List<string> GetPlayerSkins(string uuid) => otherPlayerSkinInfo.GetValueOrDefault(uuid)?.typetoid.GetIds() ?? [];

    /// <summary>Requests a tutorial character's skin from the scripts, which set it before this returns.</summary>
    public static void LoadSingleSkinInfo(int skinId)
    {
        singleSkinInfo = new();
        Base.Events.ins.FireLua("Misc", "LOAD_SINGLE_SKIN_INFO", skinId);
    }

    public static void SetSingleSkinInfoPart(int type, string id) => singleSkinInfo?.typetoid.Add(type, id);

    public static void SetSingleSkinInfoVisible(bool visible)
    {
        if (singleSkinInfo is not null)
        {
            singleSkinInfo.LineRendererVisible = visible;
        }
    }

    public static void SetSingleJointRenderVisible(short visible)
    {
        if (singleSkinInfo is not null)
        {
            singleSkinInfo.JointRenderVisibleVue = visible;
        }
    }

    private static void AddIfMissing(List<int> ids, int id)
    {
        if (!ids.Contains(id))
        {
            ids.Add(id);
        }
    }
}
