using System.Net;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Connections.Features;
using Microsoft.AspNetCore.Http;

namespace Server;

/// <summary>
/// Connections to the web door, most of which wait for another question. When there are too many, whoever has waited longest goes: first of those
/// from the newcomer's own address. So however many somebody opens, others get in.
/// </summary>
internal sealed class WebLinks(Ration places)
{
    private static readonly object s_key = new();

    /// <summary>The oldest first.</summary>
    private readonly List<Link> _links = [];

    public async Task Serve(ConnectionContext connection, ConnectionDelegate next)
    {
        var link = new Link(connection, new Asker(connection.RemoteEndPoint is IPEndPoint { Address: var address } ? address : IPAddress.None));
        if (!Add(link))
        {
            connection.Abort();
            return;
        }
        connection.Items[s_key] = link;
        try
        {
            await next(connection).ConfigureAwait(false);
        }
        finally
        {
            Remove(link);
        }
    }

    /// <summary>Whoever is being answered stays.</summary>
    public void SetBusy(HttpContext context, bool isBusy)
    {
        if (context.Features.Get<IConnectionItemsFeature>()?.Items.TryGetValue(s_key, out var link) == true)
        {
            ((Link)link!).IsBusy = isBusy;
        }
    }

    private bool Add(Link link)
    {
        lock (_links)
        {
            while (!places.TryTake(link.Asker))
            {
                if ((_links.Find(other => !other.IsBusy && other.Asker == link.Asker) ?? _links.Find(static other => !other.IsBusy)) is not { } idle)
                {
                    return false;
                }
                Remove(idle);
                idle.Connection.Abort();
            }
            _links.Add(link);
            return true;
        }
    }

    private void Remove(Link link)
    {
        lock (_links)
        {
            if (_links.Remove(link))
            {
                places.GiveBack(link.Asker);
            }
        }
    }

    private sealed class Link(ConnectionContext connection, Asker asker)
    {
        private volatile bool _isBusy;

        public ConnectionContext Connection => connection;

        public Asker Asker => asker;

        public bool IsBusy
        {
            get => _isBusy;
            set => _isBusy = value;
        }
    }
}
