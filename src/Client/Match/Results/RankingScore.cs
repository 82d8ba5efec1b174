namespace Client.Match;

/// <summary>A player's or team's score in a match.</summary>
/// <param name="TieBreaker">Decides between equal points; higher is better.</param>
public readonly record struct RankingScore(int Points, float TieBreaker = 0)
{
    public bool IsLessThan(RankingScore other) => (Points, TieBreaker).CompareTo((other.Points, other.TieBreaker)) < 0;
}
