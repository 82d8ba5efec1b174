/*
 * Ranks players by score, then by deaths, then by account id.
 */
namespace Client.Player;

/// <content>For sorting players, the best one last.</content>
public sealed partial class PlayerInfo
{
    /// <summary>
    /// On equal scores, 2 deaths sort after 5; the last tie compares only the ids' low 32 bits.
    /// </summary>
    public static IComparer<PlayerInfo> CompareScoreDeathUUID { get; } = Comparer<PlayerInfo>.Create(static (x, y) =>
        x.score != y.score ? x.score.CompareTo(y.score)
        : x.death_num != y.death_num ? y.death_num.CompareTo(x.death_num)
        : unchecked((int)y.luuid - (int)x.luuid));
}
