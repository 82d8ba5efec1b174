namespace Client.Data;

public static partial class StaticData
{
    /// <summary>Sets the local player's color, also that of their fighter if it exists already.</summary>
    public static void SetColorID(int nColorId)
    {
        colorId = unchecked((byte)nColorId);
        IFighterAppearance.Live?.SetOwnColor(colorId);
    }

    /// <summary>The color for a fighter that mustn't look like the local player's: the given one, or the next if both would be the same.</summary>
    public static byte GetOpponentColor(int preferred)
    {
        var ownColor = WCommonDefine.IsColorId(colorId) ? colorId : 1;
        return (byte)(preferred == ownColor ? preferred % WCommonDefine.COLOR_MAX + 1 : preferred);
    }

    /// <summary>Dresses another player's fighter in their skin.</summary>
    /// <param name="isTemp">The player only tries it on. Later calls don't change their fighter any more, until the connection to the room ends.</param>
    public static void SetPlayerSkin(string uuid, bool isTemp)
    {
        if (OtherUsed.GetValueOrDefault(uuid) is { m_HasUpdateSkin: true } || !otherPlayerSkinInfo.TryGetValue(uuid, out var skin)
            || IFighterAppearance.Live?.Dress(uuid, skin.typetoid) is not { } visibleLimbs)
        {
            return;
        }
        skin.JointRenderVisibleVue = visibleLimbs;
        if (!OtherUsed.TryGetValue(uuid, out var status))
        {
            OtherUsed[uuid] = status = new();
        }
        (status.m_IsUsed, status.m_HasUpdateSkin) = (true, isTemp);
    }

    /// <summary>Dresses a tutorial character in the skin that <see cref="LoadSingleSkinInfo"/> has requested.</summary>
    public static void SetPlayerSingleSkin(Component? fighter)
    {
        if (fighter != null && singleSkinInfo is not null && IFighterAppearance.Live?.Dress(fighter, singleSkinInfo.typetoid) is { } visibleLimbs)
        {
            singleSkinInfo.JointRenderVisibleVue = visibleLimbs;
        }
    }
}
