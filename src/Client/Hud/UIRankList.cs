using Client.Core;
using Client.Match;
using Client.Player;

namespace Client.Hud;

/// <summary>
/// Everybody in the match, the best first: over a level a row of badges, in a room's lobby the <see cref="RoomMemberList"/>.
/// </summary>
public sealed class UIRankList : SceneSingleton<UIRankList>
{
    public const string NameColorSelfForRichText = "00FF00";
    public const string NameColorOtherForRichText = "FFFFFF";

    private readonly List<ScoreBadge> _badges = [];

    public static Color NameColorSelf { get; } = new Color32(71, 255, 52, 255);

    public static Color NameColorOther { get; } = Color.white;

    public static Color NameColorTeam { get; } = new Color32(36, 239, 255, 255);

    public static Color NameColorEnemy { get; } = new Color32(255, 24, 0, 255);

    public GameObject badge = null!;

    /// <summary>The row of badges.</summary>
    public GameObject obj_panel = null!;

    public static Color GetNameTextColor(PlayerRootScript? fighter) =>
        fighter == null ? NameColorOther
        : PlayerRootScript.IsSelf(fighter) ? NameColorSelf
        : !GameMgr.Played.HasTeams ? NameColorOther
        : GameMgr.ins?.Players.Own?.IsSameTeam(fighter) == true ? NameColorTeam : NameColorEnemy;

    /// <summary>Who is there, or how they stand, has changed.</summary>
    public void Sync()
    {
        if (GameMgr.ins is not { } match)
        {
            return;
        }
        var everybody = match.Players.BestFirst;
        RoomMemberList.ins?.Show(everybody);
        _badges.RemoveAll(gone =>
        {
            var isGone = !everybody.Contains(gone.Fighter!);
            if (isGone)
            {
                Destroy(gone.gameObject);
            }
            return isGone;
        });
        for (var place = 0; place < everybody.Count; place++)
        {
            var fighter = everybody[place];
            var shown = _badges.Find(shown => shown.Fighter == fighter);
            if (shown is null)
            {
                shown = Instantiate(badge, obj_panel.transform, false).GetComponent<ScoreBadge>()!;
                _badges.Add(shown);
            }
            shown.Show(fighter, place);
        }
    }

    /// <summary>Of its two forms, the one that fits the place.</summary>
    public void SetVisible(bool visible)
    {
        var isInLobby = GameMgr.ins is { IsInLobby: true };
        obj_panel.SetActive(visible && !isInLobby);
        // Whoever waits is shown in every mode.
        RoomMemberList.ins?.gameObject.SetActive(isInLobby);
    }

    protected override void Start() => Sync();
}
