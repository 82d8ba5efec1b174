using System.Net;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Connections.Features;
using Microsoft.AspNetCore.Http;

namespace Server;

/// <summary>Connections to the web door, most of which wait for another question. They are the first to go when somebody else comes.</summary>
internal sealed class WebLinks(Ration places, TimeProvider clock)
{
    /// <summary>For so long a question may be on its way, or the last answer.</summary>
    private static readonly TimeSpan TimeToAsk = TimeSpan.FromSeconds(1);

    private static readonly object s_key = new();

    public async Task Serve(ConnectionContext connection, ConnectionDelegate next)
    {
        var link = new Link(connection, clock);
        if (!places.TryTake(new(connection.RemoteEndPoint is IPEndPoint { Address: var address } ? address : IPAddress.None), link))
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
            places.GiveBack(link);
        }
    }

    /// <summary>Whoever is being answered needs the connection.</summary>
    public void SetBusy(HttpContext context, bool isBusy)
    {
        if (context.Features.Get<IConnectionItemsFeature>()?.Items.TryGetValue(s_key, out var link) == true)
        {
            ((Link)link!).IsBusy = isBusy;
        }
    }

    private sealed class Link(ConnectionContext connection, TimeProvider clock) : IHolder
    {
        private long _lastUse = clock.GetTimestamp();
        private volatile bool _isBusy;

        public bool IsBusy
        {
            set
            {
                Volatile.Write(ref _lastUse, clock.GetTimestamp());
                _isBusy = value;
            }
        }

        public Worth Worth => _isBusy || clock.GetElapsedTime(Volatile.Read(ref _lastUse)) < TimeToAsk ? Worth.New : Worth.Unused;

        public void GiveWay() => connection.Abort();
    }
}
