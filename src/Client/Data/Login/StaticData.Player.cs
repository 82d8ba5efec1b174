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

    /// <summary>In a battle the room tells who wears what.</summary>
    public static bool CanLoadSkin() => !IBattleLink.Live.IsNetwork;
}
