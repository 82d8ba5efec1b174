namespace Client.Player;

/// <content>Comparers for sorting characters.</content>
public sealed partial class PlayerRootScript : IComparable
{
    /// <summary>Sorts by the seat in the room.</summary>
    public static IComparer<PlayerRootScript> Comparer { get; } =
        Comparer<PlayerRootScript>.Create(static (x, y) => x == null || y == null ? 0 : x.syncPlayer.id.CompareTo(y.syncPlayer.id));

    /// <summary>Sorts by score, the best first.</summary>
    public static IComparer<PlayerRootScript> ComparerByCrown { get; } =
        Comparer<PlayerRootScript>.Create(static (x, y) => x == null || y == null ? 0 : y.info.score.CompareTo(x.info.score));

    public int CompareTo(object? other) => Comparer.Compare(this, other as PlayerRootScript);
}
