using Client.Core;
using Client.Data;
using Client.Player;

namespace Client.Match;

/// <summary>
/// The colors of names. The local player's name has their fighter's color. In teams, all teammates' names have one color, and all opponents' names another.
/// </summary>
public static class NameColors
{
    public static Color Neutral { get; } = Color.white;

    public static Color Team { get; } = new Color32(36, 239, 255, 255);

    public static Color Enemy { get; } = new Color32(255, 138, 120, 255);

    public static Color GetNameColor(PlayerRootScript? fighter) =>
        fighter == null ? Neutral
        : PlayerRootScript.IsSelf(fighter) ? GetFighterColor(fighter)
        : !MatchSetup.CurrentMode.HasTeams ? Neutral
        : GameMgr.ins?.Players.IsInLocalTeam(fighter) == true ? Team : Enemy;

    /// <summary>The fighter's color, adjusted to be readable.</summary>
    public static Color GetFighterColor(PlayerRootScript fighter) => TextContrast.EnsureReadable(fighter.info.myColor);
}
