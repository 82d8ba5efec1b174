namespace Client.Match;

/// <summary>What somebody has achieved in a match.</summary>
/// <param name="Then">Decides between players with equal points; the greater is the better.</param>
public readonly record struct RankingScore(int Points, float Then = 0)
{
    public bool IsLessThan(RankingScore other) => (Points, Then).CompareTo((other.Points, other.Then)) < 0;
}
