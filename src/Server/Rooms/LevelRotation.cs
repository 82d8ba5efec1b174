namespace Server;

/// <param name="Customs">The state of a player's map that is loaded into the level; 0 for a level of the game.</param>
internal readonly record struct ChosenLevel(int Index, long Customs = 0);

/// <summary>An endless sequence of levels. Those that the players have played recently come last.</summary>
/// <param name="before">The levels that they have played before this match, the newest last.</param>
/// <param name="first">Those that come before all others.</param>
internal sealed class LevelRotation(
    IReadOnlyList<ChosenLevel> levels, bool isShuffled, IEnumerable<ChosenLevel> before, Random? random = null, IEnumerable<ChosenLevel>? first = null)
{
    private const int MostLately = 50;

    private readonly Queue<ChosenLevel> _coming = new(first ?? []);
    private readonly Queue<ChosenLevel> _lately = new(before.TakeLast(MostLately));

    /// <summary>The newest last. Includes levels that aren't in this sequence, since the players may go back to a mode that has them.</summary>
    public IEnumerable<ChosenLevel> Recent => _lately;

    /// <summary>The players' maps among the next levels, to be downloaded in advance.</summary>
    public long[] Ahead(int most)
    {
        Fill();
        return [.. _coming.Select(static level => level.Customs).Where(static map => map > 0).Distinct().Take(most)];
    }

    public ChosenLevel Next()
    {
        Fill();
        var next = _coming.Dequeue();
        _lately.Enqueue(next);
        if (_lately.Count > MostLately)
        {
            _lately.Dequeue();
        }
        return next;
    }

    public ChosenLevel Peek()
    {
        Fill();
        return _coming.Peek();
    }

    private void Fill()
    {
        if (_coming.Count > 0)
        {
            return;
        }
        IEnumerable<ChosenLevel> round = levels;
        if (isShuffled)
        {
            var shuffled = levels.ToArray();
            (random ?? Random.Shared).Shuffle(shuffled);
            var last = _lately.Where(levels.Contains).TakeLast(levels.Count / 2).ToArray();
            round = shuffled.OrderBy(last.Contains);
        }
        foreach (var level in round)
        {
            _coming.Enqueue(level);
        }
    }
}
