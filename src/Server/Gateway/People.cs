namespace Server;

/// <summary>The logged-in players and their connections.</summary>
internal sealed class People(Ration places, Regulars regulars, BattleRooms rooms)
{
    private readonly Dictionary<long, GatewayLink> _byUuid = [];

    /// <summary>An account has logged out, or moved to another connection, whose game doesn't know of its pending requests.</summary>
    public event Action<long>? Left;

    public int Count => _byUuid.Count;

    public IEnumerable<long> All => _byUuid.Keys;

    public GatewayLink? Find(long uuid) => _byUuid.GetValueOrDefault(uuid);

    /// <summary>Called before the player is added; leaving gives the place back. False if everybody who is in has at least the same priority.</summary>
    /// <param name="uuid">0 for a new account.</param>
    public bool TryTakePlace(GatewayLink link, long uuid)
    {
        link.Standing = regulars.Has(uuid) ? Worth.Regular : Worth.Stranger;
        var place = new Place(link, rooms);
        link.Place = places.TryTake(link.Asker with { Uuid = uuid }, place) ? place : null;
        return link.Place is not null;
    }

    public void Enter(GatewayLink link) => _byUuid.Add(link.Uuid, link);

    public void Leave(GatewayLink link)
    {
        if (link.Place is { } place)
        {
            link.Place = null;
            places.GiveBack(place);
        }
        if (ReferenceEquals(Find(link.Uuid), link))
        {
            _byUuid.Remove(link.Uuid);
            Left?.Invoke(link.Uuid);
        }
    }

    private sealed class Place(GatewayLink link, BattleRooms rooms) : IHolder
    {
        public Worth Worth => rooms.IsPlaying(link.Uuid) ? Worth.Playing : link.Standing;

        public void GiveWay() => link.Socket.Close("others need its place");
    }
}
