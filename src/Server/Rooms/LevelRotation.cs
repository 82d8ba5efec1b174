namespace Server;

/// <param name="MapRevisionId">The id of the present revision of a player's map, which is loaded into the level; 0 for a level of the game.</param>
internal readonly record struct ChosenLevel(int Index, long MapRevisionId = 0);

/// <summary>An endless sequence of levels. If it is shuffled, those that the players have played recently come last.</summary>
/// <param name="recentLevels">The levels that they have played before this match, the newest last.</param>
/// <param name="first">Those that come before all others.</param>
internal sealed class LevelRotation(
    IReadOnlyList<ChosenLevel> levels, bool isShuffled, IEnumerable<ChosenLevel> recentLevels, Random? random = null, IEnumerable<ChosenLevel>? first = null)
{
    private const int MaxRecentLevels = 50;

    private readonly Queue<ChosenLevel> _upcoming = new(first ?? []);
    private readonly Queue<ChosenLevel> _recent = new(recentLevels.TakeLast(MaxRecentLevels));

    /// <summary>Levels played recently, the newest last. Some may not be in this sequence: the players may go back to a mode that has them.</summary>
    public IEnumerable<ChosenLevel> Recent => _recent;

    /// <summary>The players' maps among the next levels, to be downloaded in advance.</summary>
    public long[] GetUpcomingMaps(int maxMaps)
    {
        Fill();
        return [.. _upcoming.Select(static level => level.MapRevisionId).Where(static map => map > 0).Distinct().Take(maxMaps)];
    }

    public ChosenLevel Next()
    {
        Fill();
        var next = _upcoming.Dequeue();
        _recent.Enqueue(next);
        if (_recent.Count > MaxRecentLevels)
        {
            _recent.Dequeue();
        }
        return next;
    }

    public ChosenLevel Peek()
    {
        Fill();
        return _upcoming.Peek();
    }

    private void Fill()
    {
        if (_upcoming.Count > 0)
        {
            return;
        }
        IEnumerable<ChosenLevel> nextLevels = levels;
        if (isShuffled)
        {
            var shuffled = levels.ToArray();
            (random ?? Random.Shared).Shuffle(shuffled);
            var lastPlayed = _recent.Where(levels.Contains).TakeLast(levels.Count / 2).ToArray();
            nextLevels = shuffled.OrderBy(lastPlayed.Contains);
        }
        foreach (var level in nextLevels)
        {
            _upcoming.Enqueue(level);
        }
    }
}
