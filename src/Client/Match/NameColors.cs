using Client.Player;

namespace Client.Match;

/// <summary>In which colours names are written: one finds oneself by what one wears, and friends from foes.</summary>
public static class NameColors
{
    /// <summary>Darker ones can't be read over a level.</summary>
    private const float Darkest = 0.6f;

    public static Color Other { get; } = Color.white;

    public static Color Team { get; } = new Color32(36, 239, 255, 255);

    public static Color Enemy { get; } = new Color32(255, 138, 120, 255);

    public static Color Of(PlayerRootScript? fighter) =>
        fighter == null ? Other
        : PlayerRootScript.IsSelf(fighter) ? Worn(fighter)
        : !GameMgr.Played.HasTeams ? Other
        : GameMgr.ins?.Players.IsOurs(fighter) == true ? Team : Enemy;

    /// <summary>The fighter's own colour, made light enough to be read.</summary>
    public static Color Worn(PlayerRootScript fighter)
    {
        var colour = fighter.info.myColor;
        var light = colour.grayscale;
        return light >= Darkest ? colour : Color.Lerp(colour, Color.white, (Darkest - light) / (1 - light));
    }
}
