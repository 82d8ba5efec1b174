namespace Server;

/// <summary>
/// A vote on a change for the whole match, such as the next level. Each client votes when it sees that the change is due. The host's vote decides. Without
/// it, the most frequent choice wins once more than half of the players have voted. A client that becomes host later has already voted, so a host that
/// leaves or falls silent delays nobody. If a host never votes, the votes of all others decide after some seconds.
/// </summary>
/// <param name="waitsForHost">Whether the votes of more than half of the players aren't enough, since the host sees more than the others.</param>
/// <typeparam name="T">The options of the vote.</typeparam>
internal sealed class MatchVote<T>(Room room, bool waitsForHost) where T : struct
{
    /// <summary>An honest host has voted by then, even on a slow computer.</summary>
    private static readonly TimeSpan s_hostTimeout = TimeSpan.FromSeconds(5);

    private readonly Dictionary<Seat, (T Choice, TimeSpan Since)> _votes = [];

    public void Vote(Seat from, T choice)
    {
        if (CanVote(from) || room.Host == from)
        {
            _votes[from] = (choice, _votes.TryGetValue(from, out var previous) ? previous.Since : room.Now);
        }
    }

    /// <summary>False while there is no decision. Call it repeatedly: there may be a new host by now, or a player who hadn't voted has left.</summary>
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

    /// <summary>Drops all votes.</summary>
    public void Clear() => _votes.Clear();

    /// <summary>Null while there is no decision. The host's vote counts; if the host hasn't voted, the most frequent one.</summary>
    private T? FindDecision()
    {
        var host = room.Host;
        if (host is not null && _votes.TryGetValue(host, out var decision))
        {
            return decision.Choice;
        }
        var all = room.Seats.Where(seat => seat.IsConnected && CanVote(seat)).ToList();
        var votes = all.FindAll(_votes.ContainsKey).ConvertAll(seat => _votes[seat]);
        var haveEnoughVoted = votes.Count * 2 > all.Count && !waitsForHost;
        var isHostOverdue = votes.Count > 0 && votes.Count == all.Count(seat => seat != host)
            && votes.TrueForAll(vote => room.Now - vote.Since >= s_hostTimeout);
        return haveEnoughVoted || isHostOverdue ? votes.CountBy(static vote => vote.Choice).MaxBy(static count => count.Value).Key : null;
    }

    /// <summary>In a match, spectators have seen only a part of the level, and a former host that went on alone has seen another state of it.</summary>
    private bool CanVote(Seat seat) => room.Match.Phase == MatchPhase.Lobby || seat is { State: SeatState.Playing, HasDiverged: false };
}
