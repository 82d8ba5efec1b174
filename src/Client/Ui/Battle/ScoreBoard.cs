/*
 * Keeps one ScoreBadge for each entry of the match's character list, in that list's order. When
 * the counts differ, Update replaces all badges; otherwise each badge refreshes itself. Without a
 * match, the existing badges stay.
 */
using Client.Match;

namespace Client.Ui;

/// <summary>Everybody in the match, with his points, from the first seat on.</summary>
public sealed class ScoreBoard : ScriptBehaviour
{
    private readonly List<ScoreBadge> _badges = [];

    public GameObject badge = null!;

    protected override void Update()
    {
        if (GameMgr.ins is { } match && match.characterAllList.Count != _badges.Count)
        {
            _badges.ForEach(static badge => Destroy(badge.gameObject));
            _badges.Clear();
            foreach (var who in match.characterAllList)
            {
                var made = Instantiate(badge, transform, false).GetComponent<ScoreBadge>()!;
                made.Show(who);
                _badges.Add(made);
            }
        }
    }
}
