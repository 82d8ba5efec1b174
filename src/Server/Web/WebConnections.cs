using System.Net;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Connections.Features;
using Microsoft.AspNetCore.Http;

namespace Server;

/// <summary>Connections to the web server, most of which are idle. Idle ones are closed first when there are too many.</summary>
internal sealed class WebConnections(Quota places, TimeProvider clock)
{
    /// <summary>A connection counts as busy for so long after it was opened or last answered, since a request or an answer may be on its way.</summary>
    private static readonly TimeSpan TimeToAsk = TimeSpan.FromSeconds(1);

    private static readonly object s_key = new();

    public async Task Serve(ConnectionContext connection, ConnectionDelegate next)
    {
        var link = new Connection(connection, clock);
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

    /// <summary>While a request is being answered, its connection isn't closed for others.</summary>
    public void SetBusy(HttpContext context, bool isBusy)
    {
        if (context.Features.Get<IConnectionItemsFeature>()?.Items.TryGetValue(s_key, out var link) == true)
        {
            ((Connection)link!).IsBusy = isBusy;
        }
    }

    private sealed class Connection(ConnectionContext connection, TimeProvider clock) : IQuotaHolder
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

        public Priority Priority => _isBusy || clock.GetElapsedTime(Volatile.Read(ref _lastUse)) < TimeToAsk ? Priority.New : Priority.Unused;

        public void Evict() => connection.Abort();
    }
}
