using Client.Player;

namespace Client.Match;

/// <summary>In which colours names are written: one finds oneself at once, and friends from foes.</summary>
public static class NameColors
{
    public const string SelfInText = "00FF00";
    public const string OthersInText = "FFFFFF";

    public static Color Self { get; } = new Color32(71, 255, 52, 255);

    public static Color Other { get; } = Color.white;

    public static Color Team { get; } = new Color32(36, 239, 255, 255);

    public static Color Enemy { get; } = new Color32(255, 24, 0, 255);

    public static Color Of(PlayerRootScript? fighter) =>
        fighter == null ? Other
        : PlayerRootScript.IsSelf(fighter) ? Self
        : !GameMgr.Played.HasTeams ? Other
        : GameMgr.ins?.Players.IsOurs(fighter) == true ? Team : Enemy;
}
