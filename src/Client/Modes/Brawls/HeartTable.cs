using Client.Player;

namespace Client.Modes;

/// <summary>How many lives everybody has left, and who went out when. All machines hear of the deaths in the host's order.</summary>
internal sealed class HeartTable
{
    private readonly List<Entry> _entries = [];
    private int _wentOut;

    /// <summary>Those who left count too.</summary>
    public int Count => _entries.Count;

    /// <summary>At most one can still win.</summary>
    public bool IsDecided => _entries.Count(static entry => entry.Hearts > 0) < 2;

    /// <summary>The best first: who has most hearts, then who stayed in longest.</summary>
    public IEnumerable<PlayerInfo> Ranking =>
        _entries.OrderByDescending(static entry => entry.Hearts).ThenByDescending(static entry => entry.OutAs).ThenByDescending(static entry => entry.Info.luuid)
            .Select(static entry => entry.Info);

    /// <summary>Null for somebody who doesn't play.</summary>
    public int? this[PlayerInfo info] => _entries.Find(entry => entry.Info == info)?.Hearts;

    public void Add(PlayerInfo info, int hearts)
    {
        if (this[info] is null)
        {
            _entries.Add(new Entry(info) { Hearts = hearts });
        }
    }

    /// <summary>False when there was none to lose. Whoever is left has won, whatever happens to them until the end.</summary>
    public bool Take(PlayerInfo info, int hearts = 1)
    {
        if (IsDecided || _entries.Find(entry => entry.Info == info) is not { Hearts: > 0 } entry)
        {
            return false;
        }
        entry.Hearts = Math.Max(0, entry.Hearts - hearts);
        entry.OutAs = entry.Hearts == 0 ? ++_wentOut : 0;
        return true;
    }

    private sealed class Entry(PlayerInfo info)
    {
        public PlayerInfo Info => info;

        public int Hearts { get; set; }

        public int OutAs { get; set; }
    }
}
