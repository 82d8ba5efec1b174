using System.Net;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Connections.Features;
using Microsoft.AspNetCore.Http;

namespace Server;

/// <summary>
/// Connections to the web door, most of which wait for another question. When somebody has too many, their own oldest makes room for the next; when all
/// together are too many, that of whoever has most. So however many somebody opens, others get in and stay.
/// </summary>
internal sealed class WebLinks(Ration places, TimeProvider clock)
{
    /// <summary>A newcomer's question is on its way.</summary>
    private static readonly TimeSpan TimeToAsk = TimeSpan.FromSeconds(0.25);

    private static readonly object s_key = new();

    /// <summary>The oldest first.</summary>
    private readonly List<Link> _links = [];

    public async Task Serve(ConnectionContext connection, ConnectionDelegate next)
    {
        var link = new Link(connection, clock.GetTimestamp(), new Asker(connection.RemoteEndPoint is IPEndPoint { Address: var address } ? address : IPAddress.None));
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
                if (FindIdle(places.HasShareFor(link.Asker) ? null : link.Asker) is not { } idle)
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

    /// <param name="of">Null for whoever has most of them.</param>
    private Link? FindIdle(Asker? of) => _links.Where(link => !link.IsBusy && clock.GetElapsedTime(link.Since) >= TimeToAsk && (of is null || link.Asker == of))
        .GroupBy(static link => link.Asker).MaxBy(static links => links.Count())?.First();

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

    private sealed class Link(ConnectionContext connection, long since, Asker asker)
    {
        private volatile bool _isBusy;

        public ConnectionContext Connection => connection;

        public long Since => since;

        public Asker Asker => asker;

        public bool IsBusy
        {
            get => _isBusy;
            set => _isBusy = value;
        }
    }
}
