namespace Server;

/// <param name="Customs">The state of a player's map that is built there; 0 for a level of the game.</param>
internal readonly record struct LevelPick(int Index, long Customs = 0);

/// <summary>Which level comes next, without end.</summary>
/// <param name="first">Those that come before all others.</param>
internal sealed class LevelOrder(IReadOnlyList<LevelPick> levels, bool isShuffled, Random? random = null, IEnumerable<LevelPick>? first = null)
{
    private readonly Queue<LevelPick> _coming = new(first ?? []);
    private LevelPick _last;

    /// <summary>The players' maps among those that come next, to be fetched ahead.</summary>
    public long[] Ahead(int most)
    {
        Fill();
        return [.. _coming.Select(static level => level.Customs).Where(static map => map > 0).Distinct().Take(most)];
    }

    public LevelPick Next()
    {
        Fill();
        return _last = _coming.Dequeue();
    }

    public LevelPick Peek()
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
        var round = levels.ToArray();
        if (isShuffled)
        {
            (random ?? Random.Shared).Shuffle(round);
            if (round.Length > 1 && round[0] == _last)
            {
                (round[0], round[^1]) = (round[^1], round[0]);
            }
        }
        foreach (var level in round)
        {
            _coming.Enqueue(level);
        }
    }
}
