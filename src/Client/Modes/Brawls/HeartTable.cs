using Client.Match;
using Client.Player;

namespace Client.Modes;

/// <summary>The remaining hearts of each player, and the order in which players were eliminated. All clients receive deaths in the host's order.</summary>
internal sealed class HeartTable
{
    private readonly List<Entry> _entries = [];
    private int _eliminatedCount;

    /// <summary>Includes players who have left.</summary>
    public int Count => _entries.Count;

    /// <summary>Whether at most one player can still win.</summary>
    public bool IsDecided => _entries.Count(static entry => entry.Hearts > 0) < 2;

    /// <summary>The best first: by remaining hearts, then by the time of elimination.</summary>
    public IEnumerable<PlayerInfo> Ranking =>
        _entries.OrderByDescending(static entry => entry.Hearts).ThenByDescending(static entry => entry.EliminationOrder)
            .ThenByDescending(static entry => entry.Info.luuid)
            .Select(static entry => entry.Info);

    /// <summary>The remaining hearts; null for players who don't take part.</summary>
    public int? this[PlayerInfo info] => _entries.Find(entry => entry.Info == info)?.Hearts;

    /// <summary>Of eliminated players, the one who was eliminated later ranks higher.</summary>
    public RankingScore GetScore(PlayerInfo info) =>
        _entries.Find(entry => entry.Info == info) is { } entry ? new(entry.Hearts, entry.EliminationOrder) : default;

    public void Add(PlayerInfo info, int hearts)
    {
        if (this[info] is null)
        {
            _entries.Add(new Entry(info) { Hearts = hearts });
        }
    }

    /// <summary>Takes hearts away; false if there were none, or if the last remaining player has already won.</summary>
    public bool TakeHearts(PlayerInfo info, int hearts = 1)
    {
        if (IsDecided || _entries.Find(entry => entry.Info == info) is not { Hearts: > 0 } entry)
        {
            return false;
        }
        entry.Hearts = Math.Max(0, entry.Hearts - hearts);
        entry.EliminationOrder = entry.Hearts == 0 ? ++_eliminatedCount : 0;
        return true;
    }

    public void WriteTo(MMStream to)
    {
        to.WriteByte((byte)_entries.Count);
        foreach (var entry in _entries)
        {
            to.WriteInt64(entry.Info.luuid);
            to.WriteByte((byte)entry.Hearts);
            to.WriteByte((byte)entry.EliminationOrder);
        }
    }

    public void ReadFrom(MMStream from, int maxHearts)
    {
        for (var count = from.ReadByte(); count > 0; count--)
        {
            var (uuid, hearts, eliminationOrder) = (from.ReadInt64(), from.ReadByte(), from.ReadByte());
            if (_entries.Find(entry => entry.Info.luuid == uuid) is { } playerEntry)
            {
                (playerEntry.Hearts, playerEntry.EliminationOrder) = (Math.Min(hearts, maxHearts), eliminationOrder);
                _eliminatedCount = Math.Max(_eliminatedCount, eliminationOrder);
            }
        }
    }

    private sealed class Entry(PlayerInfo info)
    {
        public PlayerInfo Info => info;

        public int Hearts { get; set; }

        public int EliminationOrder { get; set; }
    }
}
