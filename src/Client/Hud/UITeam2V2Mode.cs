/*
 * Polls the match's team scores in each frame and rewrites both texts only when the pair differs
 * from the one last shown.
 */
using Client.Data;
using Client.Match;
using EngineApi.UI;

namespace Client.Hud;

/// <summary>The scores of the two teams, the player's own first. Hidden in modes without teams.</summary>
public sealed class UITeam2V2Mode : ScriptBehaviour
{
    public Text txt_team1 = null!;
    public Text txt_team2 = null!;

    /// <summary>
    /// Differs from 0:0, so that the first Update fills in the texts.
    /// </summary>
    private (int Own, int Other) _shown = (-1, -1);

    protected override void Start() => gameObject.SetActive(MatchSetup.CurrentMode.HasTeams);

    protected override void Update()
    {
        if (GameMgr.ins is not { } match)
        {
            return;
        }
        // With team 1 at 3 and team 2 at 5, a member of team 2 sees 5 first; everyone else, even
        // without a local fighter, sees 3 first.
        var scores = match.Players.LocalFighter?.GetTeamId() == 2 ? (match.team2Score, match.team1Score) : (match.team1Score, match.team2Score);
        if (scores != _shown)
        {
            _shown = scores;
            (txt_team1.text, txt_team2.text) = (ScoreBadge.FormatScore(_shown.Own), ScoreBadge.FormatScore(_shown.Other));
        }
    }
}
