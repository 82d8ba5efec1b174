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
    private static readonly TimeSpan HostTimeout = TimeSpan.FromSeconds(5);

    private readonly Dictionary<Seat, (T What, TimeSpan Since)> _votes = [];

    public void Vote(Seat from, T choice)
    {
        if (CanVote(from) || room.Host == from)
        {
            _votes[from] = (choice, _votes.TryGetValue(from, out var previous) ? previous.Since : room.Now);
        }
    }

    /// <summary>False while there is no decision. Call it repeatedly: there may be a new host by now, or the player who hadn't asked yet has left.</summary>
    public bool TryDecide(out T choice)
    {
        var decision = _votes.Count > 0 ? FindDecision() : null;
        choice = decision.GetValueOrDefault();
        if (decision is not null)
        {
            Clear();
        }
        return decision is not null;
    }

    /// <summary>Drops all requests, since what they were about has ended.</summary>
    public void Clear() => _votes.Clear();

    /// <summary>Null while there is no decision. If clients have seen different things, the host's request counts, else the most frequent one.</summary>
    private T? FindDecision()
    {
        var host = room.Host;
        if (host is not null && _votes.TryGetValue(host, out var decision))
        {
            return decision.What;
        }
        var all = room.Seats.Where(seat => seat.IsConnected && CanVote(seat)).ToList();
        var votes = all.FindAll(_votes.ContainsKey).ConvertAll(seat => _votes[seat]);
        var isMajority = votes.Count * 2 > all.Count && !waitsForHost;
        var haveAllOthersVoted = votes.Count > 0 && votes.Count == all.Count(seat => seat != host)
            && votes.TrueForAll(vote => room.Now - vote.Since >= HostTimeout);
        return isMajority || haveAllOthersVoted ? votes.CountBy(static vote => vote.What).MaxBy(static choice => choice.Value).Key : null;
    }

    /// <summary>Spectators have seen only a part of the level.</summary>
    private bool CanVote(Seat seat) => room.Match.Phase == MatchPhase.Lobby || seat is { State: SeatState.Playing, HasDiverged: false };
}
