using System.Collections;

namespace Server;

/// <summary>The seats of a room by their numbers, and the messages to all who sit there. A custom room only has seats that players have taken.</summary>
internal sealed class SeatList : IEnumerable<Seat>
{
    private readonly List<Seat> _seats = [];

    /// <summary>
    /// Seats that were removed when their players left, and since when. If everybody else is disconnected soon after, these players may come back too.
    /// </summary>
    private readonly List<(Seat Seat, TimeSpan Since)> _freed = [];

    public int Count => _seats.Count;

    public bool HasPlayers => _seats.Exists(static seat => seat.IsConnected);

    public bool HasRejoinableSeat => _seats.Exists(static seat => seat.CanRejoin);

    /// <summary>All expected players who still want to come are here.</summary>
    public bool IsComplete => !_seats.Exists(static seat => seat is { State: SeatState.Expected, IsAbandoned: false });

    /// <summary>The seats of disconnected players. Others may have taken some of them by now.</summary>
    public IEnumerable<Seat> DisconnectedSeats => _seats.Where(static seat => seat is { State: SeatState.Left, HasJoined: true })
        .Concat(_freed.Select(static freed => freed.Seat)).Where(static seat => !seat.IsAbandoned);

    public Seat? Find(long uuid) => _seats.Find(seat => seat.Uuid == uuid && !seat.IsBot);

    public bool IsControlledByHost(int id)
    {
        foreach (var seat in _seats)
        {
            if (seat.Id == id)
            {
                return seat.IsControlledByHost;
            }
        }
        return false;
    }

    public bool IsControlledByHost(long uuid) => _seats.Exists(seat => seat.Uuid == uuid && seat.IsControlledByHost);

    /// <summary>Creates a seat with the first free number. It counts as taken once it is added.</summary>
    public Seat Create(long uuid, bool isBot = false) =>
        new(Enumerable.Range(1, RoomReservation.MaxSeats).First(id => !_seats.Exists(seat => seat.Id == id)), uuid, isBot);

    public void Add(Seat seat)
    {
        _freed.RemoveAll(freed => freed.Seat.Uuid == seat.Uuid);
        if (!_seats.Contains(seat))
        {
            _seats.Insert(_seats.FindIndex(other => other.Id > seat.Id) is var at and >= 0 ? at : _seats.Count, seat);
        }
    }

    public void Free(Seat seat, TimeSpan now)
    {
        _seats.Remove(seat);
        // The seat may have had other players before.
        _freed.RemoveAll(freed => freed.Seat.Id == seat.Id);
        _freed.Add((seat, now));
    }

    /// <summary>Stops waiting for a player. If all connections break, the seat isn't kept for them either.</summary>
    public void Abandon(long uuid)
    {
        _freed.RemoveAll(freed => freed.Seat.Uuid == uuid);
        if (Find(uuid) is { } seat)
        {
            seat.IsAbandoned = true;
        }
    }

    /// <summary>Removes the seats of players who haven't come, or come back, in time.</summary>
    public void RemoveUnclaimed() => _seats.RemoveAll(static seat => seat.State == SeatState.Expected);

    /// <summary>Prepares the seats for a new match, since nobody is here any more.</summary>
    /// <param name="wasInterrupted">Not even the last player has left on purpose, so those who were disconnected may come back.</param>
    /// <param name="since">Players who lost their seats before this time don't get them back.</param>
    /// <param name="isCustom">In a custom room only players who may come back keep their seats.</param>
    public void Reset(bool wasInterrupted, TimeSpan since, bool isCustom)
    {
        if (wasInterrupted)
        {
            _freed.FindAll(freed => !freed.Seat.IsAbandoned && freed.Since > since && !_seats.Exists(seat => seat.Id == freed.Seat.Id))
                .ForEach(freed => Add(freed.Seat));
        }
        _freed.Clear();
        _seats.ForEach(seat => seat.Reset(wasInterrupted));
        if (isCustom)
        {
            _seats.RemoveAll(seat => !wasInterrupted || seat.State == SeatState.Left);
        }
    }

    /// <summary>Sends a player's message to all others.</summary>
    public void Relay(Seat from, ReadOnlySpan<byte> message)
    {
        foreach (var seat in _seats)
        {
            if (seat != from)
            {
                seat.Connection?.Relay(from, message);
            }
        }
    }

    /// <summary>Relays a fighter's status. It may get lost, since only the newest counts.</summary>
    public void RelayStatus(Seat from, ReadOnlySpan<byte> message, TimeSpan now)
    {
        Span<byte> frame = stackalloc byte[BattleFrameFormat.ForServer.GetMaxFrameLength(message.Length)];
        var datagram = frame[..BattleFrameFormat.ForServer.Write(message, frame)];
        foreach (var seat in _seats)
        {
            if (seat != from)
            {
                seat.Connection?.RelayStatus(from, message, datagram, now);
            }
        }
    }

    /// <summary>Sends a message of the server itself.</summary>
    public void SendAll<T>(in T message, PlayerConnection? except = null)
    {
        var packed = BattleMessage.Pack(message);
        foreach (var seat in _seats)
        {
            if (seat.Connection != except)
            {
                seat.Connection?.Send(packed.Bytes);
            }
        }
        MsgStreamPool.DeAlloc(packed);
    }

    public List<Seat>.Enumerator GetEnumerator() => _seats.GetEnumerator();

    IEnumerator<Seat> IEnumerable<Seat>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
