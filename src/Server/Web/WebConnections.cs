using System.Net;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Connections.Features;
using Microsoft.AspNetCore.Http;

namespace Server;

/// <summary>Connections to the web server, most of which are idle. Idle ones are closed first when there are too many.</summary>
internal sealed class WebConnections(Quota quota, TimeProvider clock)
{
    /// <summary>How long a connection counts as busy after it was opened or last used, since a request or a response may be on its way.</summary>
    private static readonly TimeSpan s_idleGracePeriod = TimeSpan.FromSeconds(1);

    private static readonly object s_key = new();

    public async Task Serve(ConnectionContext connection, ConnectionDelegate next)
    {
        var entry = new Connection(connection, clock);
        if (!quota.TryTake(new(connection.RemoteEndPoint is IPEndPoint { Address: var address } ? address : IPAddress.None), entry))
        {
            connection.Abort();
            return;
        }
        connection.Items[s_key] = entry;
        try
        {
            await next(connection).ConfigureAwait(false);
        }
        finally
        {
            quota.Release(entry);
        }
    }

    /// <summary>While a request is being answered, its connection only makes room for addresses that have fewer connections.</summary>
    public void SetBusy(HttpContext context, bool isBusy)
    {
        if (context.Features.Get<IConnectionItemsFeature>()?.Items.TryGetValue(s_key, out var entry) == true)
        {
            ((Connection)entry!).IsBusy = isBusy;
        }
    }

    private sealed class Connection(ConnectionContext connection, TimeProvider clock) : IQuotaHolder
    {
        private long _lastUsedAt = clock.GetTimestamp();
        private volatile bool _isBusy;

        public bool IsBusy
        {
            set
            {
                Volatile.Write(ref _lastUsedAt, clock.GetTimestamp());
                _isBusy = value;
            }
        }

        /// <summary>A busy connection has the priority of a new one: web requests belong to no account.</summary>
        public Priority Priority => _isBusy || clock.GetElapsedTime(Volatile.Read(ref _lastUsedAt)) < s_idleGracePeriod ? Priority.Unidentified : Priority.Idle;

        public void Evict() => connection.Abort();
    }
}
