namespace Server;

/// <summary>The logged-in players and their connections.</summary>
internal sealed class People(Quota places, ReturningPlayers returningPlayers, BattleRooms rooms)
{
    private readonly Dictionary<long, GatewayConnection> _byUuid = [];

    /// <summary>An account has logged out, or moved to another connection, whose game doesn't know of its pending requests.</summary>
    public event Action<long>? Left;

    public int Count => _byUuid.Count;

    public IEnumerable<long> All => _byUuid.Keys;

    public GatewayConnection? Find(long uuid) => _byUuid.GetValueOrDefault(uuid);

    /// <summary>Called before the player is added; leaving releases the slot. False if all logged-in players have at least the same priority.</summary>
    /// <param name="uuid">0 for a new account.</param>
    public bool TryTakePlace(GatewayConnection connection, long uuid)
    {
        connection.Priority = returningPlayers.Has(uuid) ? Priority.Regular : Priority.Stranger;
        var place = new Place(connection, rooms);
        connection.Place = places.TryTake(connection.Requester with { Uuid = uuid }, place) ? place : null;
        return connection.Place is not null;
    }

    public void Enter(GatewayConnection connection) => _byUuid.Add(connection.Uuid, connection);

    public void Leave(GatewayConnection connection)
    {
        if (connection.Place is { } place)
        {
            connection.Place = null;
            places.GiveBack(place);
        }
        if (ReferenceEquals(Find(connection.Uuid), connection))
        {
            _byUuid.Remove(connection.Uuid);
            Left?.Invoke(connection.Uuid);
        }
    }

    private sealed class Place(GatewayConnection connection, BattleRooms rooms) : IQuotaHolder
    {
        public Priority Priority => rooms.IsPlaying(connection.Uuid) ? Priority.Playing : connection.Priority;

        public void Evict() => connection.Socket.Close("evicted: server is full");
    }
}
