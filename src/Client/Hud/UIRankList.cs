using Client.Core;
using Client.Match;

namespace Client.Hud;

/// <summary>
/// All players in the match, the best first: during a level as a row of badges, before the match in the <see cref="RoomMemberList"/>.
/// </summary>
public sealed class UIRankList : SceneSingleton<UIRankList>
{
    private readonly List<ScoreBadge> _badges = [];

    /// <summary>The template for each player's badge.</summary>
    public GameObject badge = null!;

    /// <summary>The row of badges.</summary>
    public GameObject obj_panel = null!;

    /// <summary>Shows the current players and scores.</summary>
    public void Sync()
    {
        if (GameMgr.ins is not { } match)
        {
            return;
        }
        var players = match.Players.ByScore;
        RoomMemberList.ins?.Show(players);
        _badges.RemoveAll(item =>
        {
            var hasLeft = !players.Contains(item.Fighter!);
            if (hasLeft)
            {
                Destroy(item.gameObject);
            }
            return hasLeft;
        });
        for (var rank = 0; rank < players.Count; rank++)
        {
            var fighter = players[rank];
            var scoreBadge = _badges.Find(scoreBadge => scoreBadge.Fighter == fighter);
            if (scoreBadge is null)
            {
                scoreBadge = Instantiate(badge, obj_panel.transform, false).GetComponent<ScoreBadge>()!;
                _badges.Add(scoreBadge);
            }
            scoreBadge.Show(fighter, rank);
        }
    }

    /// <summary>Shows or hides the row. In the lobby it stays hidden, since a panel shows the players there.</summary>
    public void SetVisible(bool visible) => obj_panel.SetActive(visible && GameMgr.ins is not { IsInLobby: true });

    protected override void Awake()
    {
        base.Awake();
        ScoreNotifier.Changed += Sync;
    }

    protected override void Start() => Sync();

    protected override void OnDestroy()
    {
        ScoreNotifier.Changed -= Sync;
        base.OnDestroy();
    }
}
