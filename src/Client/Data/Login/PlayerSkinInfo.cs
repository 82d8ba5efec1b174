namespace Client.Data;

/// <summary>The skin parts that a character wears, and which limbs and effects are drawn.</summary>
public sealed class PlayerSkinInfo
{
    /// <summary>Part ids by the kind of part; empty slots have no list.</summary>
    public List<string>?[] typetoid = SkinParts.Create();

    /// <summary>Whether the player has switched on after-images behind their fighter.</summary>
    public bool LineRendererVisible;

    /// <summary>A bit for each limb that isn't completely covered by skin parts.</summary>
    public short JointRenderVisibleVue = CONST.Config.JOINT_ALL_VISIBLE;
}

/// <summary>Which steps of dressing another player's fighter are done.</summary>
public sealed class PlayerSkinStatus
{
    /// <summary>The fighter wears the skin.</summary>
    public bool m_IsUsed;

    /// <summary>The scripts have been asked for the skin that the player is trying on, and aren't asked again.</summary>
    public bool m_HasSyncServer;

    /// <summary>The fighter wears a skin that the player only tries on. Later skins are ignored.</summary>
    public bool m_HasUpdateSkin;
}
