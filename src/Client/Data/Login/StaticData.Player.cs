using Client.Match;
using Client.Player;

namespace Client.Data;

public static partial class StaticData
{
    /// <summary>Chooses the player's colour; a fighter who stands there already gets it at once.</summary>
    public static void SetColorID(int nColorId)
    {
        colorId = unchecked((byte)nColorId);
        if (PlayerRootScript.self is { } self && self != null && self.info != null)
        {
            PlayerRootScript.SetColor(self, colorId, self.info.layer);
        }
    }

    /// <summary>Whether the player has a fighter now.</summary>
    public static bool SelfControllerExiting() => PlayerRootScript.self != null;

    /// <summary>Shows another player's fighter as his skin says. One that he only tries on stays until he leaves.</summary>
    public static void SetPlayerSkin(string uuid, bool isTemp)
    {
        if (OtherUsed.GetValueOrDefault(uuid) is { m_HasUpdateSkin: true } || !otherPlayerSkinInfo.TryGetValue(uuid, out var skin))
        {
            return;
        }
        var wearer = GameMgr.ins?.characterAllList.Find(fighter => fighter != null && fighter.info != null && fighter.info.uuid == uuid);
        if (wearer?.Skin is not { } clothes)
        {
            return;
        }
        skin.JointRenderVisibleVue = clothes.Wear(skin.typetoid);
        if (!OtherUsed.TryGetValue(uuid, out var status))
        {
            OtherUsed[uuid] = status = new();
        }
        (status.m_IsUsed, status.m_HasUpdateSkin) = (true, isTemp);
    }

    /// <summary>Shows a figure as the skin says that <see cref="LoadSingleSkinInfo"/> has asked for.</summary>
    public static void SetPlayerSingleSkin(PlayerRootScript? fighter)
    {
        if (fighter != null && fighter.Skin is { } clothes && singleSkinInfo is not null)
        {
            singleSkinInfo.JointRenderVisibleVue = clothes.Wear(singleSkinInfo.typetoid);
        }
    }

    /// <summary>In a battle the room tells who wears what.</summary>
    public static bool CanLoadSkin() => !IBattleLink.Live.IsNetwork;
}
