using System.Net;
using Wire.Battle;

namespace Server;

/// <summary>
/// Players who are entering or leaving a room: those with a ticket, those who wait to be let in, and those who are being sent away. Seats are
/// assigned separately.
/// </summary>
internal sealed class AdmissionQueue
{
    private static readonly TimeSpan s_rejectDelay = TimeSpan.FromSeconds(1);

    private readonly List<Ticket> _tickets = [];

    /// <summary>Nobody is let in before their AdmissionTime.</summary>
    private readonly List<(PlayerConnection Connection, JoinRequest Request, TimeSpan AdmissionTime)> _waiting = [];
    private readonly Queue<(PlayerConnection Connection, TimeSpan CloseAt)> _rejected = [];

    public bool HasWaiting => _waiting.Count > 0;

    public void IssueTicket(Requester player, TimeSpan now)
    {
        _tickets.RemoveAll(ticket => ticket.Uuid == player.Uuid || ticket.IsExpired(now));
        _tickets.Add(new Ticket(player, now));
    }

    /// <summary>The tokens by player.</summary>
    public Dictionary<long, int> GetTokens(Func<long, bool> includes) =>
        _tickets.Where(ticket => includes(ticket.Uuid)).ToDictionary(static ticket => ticket.Uuid, static ticket => ticket.Token);

    public bool TryUseTicket(JoinRequest request, IPAddress from, TimeSpan now) =>
        _tickets.Exists(ticket => ticket.Uuid == request.Uuid && ticket.TryUse(request.Token, from, now));

    public bool HasOpenTickets(TimeSpan now) => _tickets.Exists(ticket => ticket.IsOpen(now));

    /// <summary>Whether the player is on the way, or waits to be let in.</summary>
    public bool Expects(long uuid, TimeSpan now) => _tickets.Exists(ticket => ticket.Uuid == uuid && ticket.IsOpen(now)) || IsWaiting(uuid);

    public bool IsWaiting(long uuid) => _waiting.Exists(waiting => waiting.Request.Uuid == uuid);

    public void Enqueue(PlayerConnection connection, JoinRequest request)
    {
        CloseWaiting(request.Uuid, "replaced by a newer connection");
        _waiting.Add((connection, request, _tickets.Find(ticket => ticket.Uuid == request.Uuid)?.GetEarliestAdmissionTime(connection.Address) ?? default));
    }

    /// <summary>The next player who can be let in or refused now.</summary>
    /// <param name="canDecide">Whether the room is ready to decide about a player.</param>
    public bool TryDequeue(TimeSpan now, Predicate<long> canDecide, out PlayerConnection connection, out JoinRequest request)
    {
        var next = _waiting.FindIndex(waiting => now >= waiting.AdmissionTime && canDecide(waiting.Request.Uuid));
        (connection, request, _) = next < 0 ? default : _waiting[next];
        if (next >= 0)
        {
            _waiting.RemoveAt(next);
        }
        return next >= 0;
    }

    public void Remove(PlayerConnection connection) => _waiting.RemoveAll(waiting => waiting.Connection == connection);

    /// <summary>Called when the player no longer wants to join.</summary>
    public void Cancel(long uuid)
    {
        _tickets.RemoveAll(ticket => ticket.Uuid == uuid);
        CloseWaiting(uuid, "player cancelled joining");
    }

    /// <summary>Closes the connection a little later, so that the client can first tell the player why.</summary>
    public void Reject(PlayerConnection connection, TimeSpan now) => _rejected.Enqueue((connection, now + s_rejectDelay));

    /// <summary>Closes rejected connections after their delay.</summary>
    public void CloseRejected(TimeSpan now)
    {
        while (_rejected.TryPeek(out var rejected) && now >= rejected.CloseAt)
        {
            _rejected.Dequeue().Connection.Close("player refused or kicked");
        }
    }

    public void Close()
    {
        foreach (var connection in _waiting.Select(static waiting => waiting.Connection).Concat(_rejected.Select(static rejected => rejected.Connection)))
        {
            connection.Close("room closed");
        }
    }

    private void CloseWaiting(long uuid, string reason)
    {
        _waiting.FindAll(waiting => waiting.Request.Uuid == uuid).ForEach(waiting => waiting.Connection.Close(reason));
        _waiting.RemoveAll(waiting => waiting.Request.Uuid == uuid);
    }
}
