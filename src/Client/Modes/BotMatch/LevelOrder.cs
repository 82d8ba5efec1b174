namespace Client.Modes;

/// <summary>Draws levels like cards: none comes again before all others were there, and none twice running.</summary>
internal sealed class LevelOrder(IReadOnlyList<int> levels)
{
    private readonly List<int> _unplayed = [];
    private int _last;

    public int Next()
    {
        if (_unplayed.Count == 0)
        {
            _unplayed.AddRange(levels);
            if (levels.Count > 1)
            {
                _unplayed.Remove(_last);
            }
        }
        _last = _unplayed[Random.Range(0, _unplayed.Count)];
        _unplayed.Remove(_last);
        return _last;
    }
}
