using Client.Player;

namespace Client.Match;

/// <summary>What kills and crowns are worth, and who wants to hear of them. The match sets it.</summary>
public interface IScoreRules
{
    /// <summary>Null where nobody counts.</summary>
    static IScoreRules? Live { get; set; }

    /// <summary>A level has begun.</summary>
    bool IsPlaying { get; }

    /// <summary>The tutorial has none.</summary>
    bool HasCrowns { get; }

    /// <summary>Teams fight: to kill a friend is no merit.</summary>
    bool HasTeams { get; }

    /// <summary>How often one may die where lives are counted; null elsewhere.</summary>
    int? Lives { get; }

    int KillGotScore { get; }

    int KingGotScore { get; }

    IReadOnlyList<PlayerRootScript> Characters { get; }

    /// <summary>A kill counts for its killer, with the streak that it belongs to.</summary>
    void KillCounted(PlayerInfo killer, PlayerRootScript victim);

    void TeamScored(TeamKeeper team, int points);

    /// <summary>Somebody has got a new crown.</summary>
    void CrownWon(PlayerInfo info);

    /// <summary>The rank list is out of date.</summary>
    void ScoresChanged();
}
