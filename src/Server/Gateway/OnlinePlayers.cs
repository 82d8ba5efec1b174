namespace Server;

/// <summary>The logged-in players and their connections.</summary>
internal sealed class OnlinePlayers(Quota quota, RegularPlayers regularPlayers, BattleRooms rooms)
{
    private readonly Dictionary<long, GatewayConnection> _byUuid = [];

    /// <summary>
    /// An account has logged out, or is moving to another connection. Its pending requests for matches end: the game on the new connection doesn't know
    /// of them.
    /// </summary>
    public event Action<long>? LoggedOut;

    public int Count => _byUuid.Count;

    public IEnumerable<long> Uuids => _byUuid.Keys;

    /// <summary>Whether any two players have different levels or weapons, which is rare. See <see cref="GatewayConnection.FightDigest"/>.</summary>
    public bool HaveDifferentGames
    {
        get
        {
            string? first = null;
            foreach (var connection in _byUuid.Values)
            {
                if (connection.FightDigest is { Length: > 0 } digest && (first ??= digest) != digest)
                {
                    return true;
                }
            }
            return false;
        }
    }

    public GatewayConnection? Find(long uuid) => _byUuid.GetValueOrDefault(uuid);

    /// <summary>
    /// Called before the player is added; <see cref="Remove"/> releases the slot. False if there is none for the player, not even by evicting somebody
    /// with a lower priority.
    /// </summary>
    /// <param name="uuid">0 for a new account.</param>
    public bool TryTakeSlot(GatewayConnection connection, long uuid)
    {
        connection.Priority = regularPlayers.Has(uuid) ? Priority.RegularPlayer : Priority.NewAccount;
        var playerSlot = new PlayerSlot(connection, rooms);
        connection.LoginSlot = quota.TryTake(connection.Identity with { Uuid = uuid }, playerSlot) ? playerSlot : null;
        return connection.LoginSlot is not null;
    }

    public void Add(GatewayConnection connection) => _byUuid.Add(connection.Uuid, connection);

    /// <param name="reason">Why the connection has closed; null if it hasn't.</param>
    public void Remove(GatewayConnection connection, string? reason = null)
    {
        if (connection.LoginSlot is { } slot)
        {
            connection.LoginSlot = null;
            quota.Release(slot);
        }
        if (ReferenceEquals(Find(connection.Uuid), connection))
        {
            _byUuid.Remove(connection.Uuid);
            if (reason is not null)
            {
                rooms.Log?.Add(connection.Identity, $"disconnected ({reason})");
            }
            LoggedOut?.Invoke(connection.Uuid);
        }
        else if (connection.Uuid == 0 && reason is not (null or FramedSocket.ClosedByPeer))
        {
            rooms.Log?.AddRefusal(connection.Identity, $"connection ({reason})");
        }
    }

    private sealed class PlayerSlot(GatewayConnection connection, BattleRooms rooms) : IQuotaHolder
    {
        public Priority Priority => rooms.IsPlaying(connection.Uuid) ? Priority.Playing : connection.Priority;

        public void Evict() => connection.Socket.Close("evicted: server is full");
    }
}
