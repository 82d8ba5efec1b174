namespace Client.Match;

/// <summary>What somebody has achieved in a match.</summary>
/// <param name="TieBreaker">Decides between players with equal points; the greater is the better.</param>
public readonly record struct RankingScore(int Points, float TieBreaker = 0)
{
    public bool IsLessThan(RankingScore other) => (Points, TieBreaker).CompareTo((other.Points, other.TieBreaker)) < 0;
}
