namespace Server;

/// <summary>
/// A vote on something that changes the match for everybody. Each client asks for it when it sees that it is time. The host's request is enough, or that of
/// more than half of the players. A client that becomes host later has already asked, so a host who leaves or falls silent holds up nobody. Neither does one
/// who never asks: when all others have waited for some seconds, theirs decides.
/// </summary>
/// <param name="waitsForHost">The others see less of it, so their majority isn't enough.</param>
/// <typeparam name="T">What is asked for.</typeparam>
internal sealed class MajorityVote<T>(Room room, bool waitsForHost) where T : struct
{
    /// <summary>By then an honest host has seen it, even on a slow machine.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(5);

    private readonly Dictionary<Seat, (T What, TimeSpan Since)> _asked = [];

    public void Ask(Seat from, T what)
    {
        if (HasSeen(from) || room.Host == from)
        {
            _asked[from] = (what, _asked.TryGetValue(from, out var before) ? before.Since : room.Now);
        }
    }

    /// <summary>False while there is no decision. Call it repeatedly: there may be a new host by now, or the player who hadn't asked yet has left.</summary>
    public bool TryTake(out T what)
    {
        var word = _asked.Count > 0 ? FindWord() : null;
        what = word.GetValueOrDefault();
        if (word is not null)
        {
            Forget();
        }
        return word is not null;
    }

    /// <summary>Drops all requests, since what they were about has ended.</summary>
    public void Forget() => _asked.Clear();

    /// <summary>Null while there is no decision. If clients have seen different things, the host's request counts, else the most frequent one.</summary>
    private T? FindWord()
    {
        var host = room.Host;
        if (host is not null && _asked.TryGetValue(host, out var word))
        {
            return word.What;
        }
        var all = room.Seats.Where(seat => seat.IsHere && HasSeen(seat)).ToList();
        var asked = all.FindAll(_asked.ContainsKey).ConvertAll(seat => _asked[seat]);
        var areMost = asked.Count * 2 > all.Count && !waitsForHost;
        var areAllOthers = asked.Count > 0 && asked.Count == all.Count(seat => seat != host) && asked.TrueForAll(wish => room.Now - wish.Since >= Patience);
        return areMost || areAllOthers ? asked.CountBy(static wish => wish.What).MaxBy(static what => what.Value).Key : null;
    }

    /// <summary>Spectators have seen only a part of the level.</summary>
    private bool HasSeen(Seat who) => room.Match.Phase == MatchPhase.Lobby || who is { State: SeatState.Plays, HasErred: false };
}
