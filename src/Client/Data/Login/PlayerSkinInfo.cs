namespace Client.Data;

/// <summary>The skin parts that a character wears, and which of its lines are drawn.</summary>
public sealed class PlayerSkinInfo
{
    /// <summary>Part ids by the kind of part; empty slots have no list.</summary>
    public List<string>?[] typetoid = SkinParts.Create();
    public bool LineRendererVisible;

    /// <summary>A bit for each joint's line.</summary>
    public short JointRenderVisibleVue = CONST.Config.JOINT_ALL_VISIBLE;
}

/// <summary>What has happened to another player's skin.</summary>
public sealed class PlayerSkinStatus
{
    public bool m_IsUsed;
    public bool m_HasSyncServer;
    public bool m_HasUpdateSkin;
}
