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

    public static void ClearSelfSkinid()
    {
        type_to_id = SkinParts.Create();
        s_SkinIds.Clear();
    }

    /// <summary>Adds a skin to those that the player wears.</summary>
    public static void Set3dSkinId(int skinId) => AddIfMissing(s_SkinIds, skinId);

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

    public static void SetPlayerJointVisibleVue(string uuid, short visible)
    {
        if (otherPlayerSkinInfo.TryGetValue(uuid, out var info))
        {
            info.JointRenderVisibleVue = visible;
        }
    }

    public static void RemoveAllPlayerSkinInfo()
    {
        otherPlayerSkinInfo.Clear();
        OtherUsed.Clear();
    }

    /// <summary>Requests a tutorial character's skin from the scripts, which set it before this returns.</summary>
    public static void LoadSingleSkinInfo(int skinId)
    {
        singleSkinInfo = new();
        Base.Events.ins.FireLua("Misc", "LOAD_SINGLE_SKIN_INFO", skinId);
    }

    public static void SetSingleSkinInfoPart(int type, string id) => singleSkinInfo?.typetoid.Add(type, id);

    internal static void AddIfMissing(List<int> ids, int id)
    {
        if (!ids.Contains(id))
        {
            ids.Add(id);
        }
    }
}
