namespace Server;

/// <summary>Who is logged in, and on which link.</summary>
internal sealed class People(Ration places)
{
    private readonly Dictionary<long, GatewayLink> _byUuid = [];

    public int Count => _byUuid.Count;

    public IEnumerable<long> All => _byUuid.Keys;

    public GatewayLink? Find(long uuid) => _byUuid.GetValueOrDefault(uuid);

    public bool HasPlaceFor(GatewayLink link) => places.HasFor(new(link.Remote));

    public void Enter(GatewayLink link)
    {
        _byUuid.Add(link.Uuid, link);
        places.TryTake(new(link.Remote));
    }

    /// <summary>False for a link that isn't the account's any more.</summary>
    public bool Leave(GatewayLink link)
    {
        if (!ReferenceEquals(Find(link.Uuid), link))
        {
            return false;
        }
        _byUuid.Remove(link.Uuid);
        places.GiveBack(new(link.Remote));
        return true;
    }
}
