namespace Server;

/// <summary>Who is logged in, and on which link.</summary>
internal sealed class People
{
    private readonly Dictionary<long, GatewayLink> _byUuid = [];

    public int Count => _byUuid.Count;

    public IEnumerable<long> All => _byUuid.Keys;

    public GatewayLink? Find(long uuid) => _byUuid.GetValueOrDefault(uuid);

    /// <summary>The link that the account was on before, if that is another.</summary>
    public GatewayLink? Enter(GatewayLink link)
    {
        var before = Find(link.Uuid);
        _byUuid[link.Uuid] = link;
        return ReferenceEquals(before, link) ? null : before;
    }

    /// <summary>False for a link that isn't the account's any more.</summary>
    public bool Leave(GatewayLink link) => ReferenceEquals(Find(link.Uuid), link) && _byUuid.Remove(link.Uuid);
}
