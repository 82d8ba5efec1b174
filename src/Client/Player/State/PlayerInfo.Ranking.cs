namespace Client.Player;

/// <content>Comparers for sorting players, the best one last.</content>
public sealed partial class PlayerInfo
{
    public static IComparer<PlayerInfo> ComparerScore { get; } = Comparer<PlayerInfo>.Create(static (x, y) => x.score.CompareTo(y.score));

    public static IComparer<PlayerInfo> CompareDeath { get; } =
        Comparer<PlayerInfo>.Create(static (x, y) => x.luuid == y.luuid ? 0 : y.death_num.CompareTo(x.death_num));

    public static IComparer<PlayerInfo> CompareScoreDeathUUID { get; } = Comparer<PlayerInfo>.Create(static (x, y) =>
        x.score != y.score ? x.score.CompareTo(y.score)
        : x.death_num != y.death_num ? y.death_num.CompareTo(x.death_num)
        : unchecked((int)y.luuid - (int)x.luuid));
}
