using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace Client.Community;

/// <summary>
/// Decides what plug-ins can reach: downloads, images, connections and logs all ask <see cref="IsDoor"/>. The player's machine and home network are
/// closed to them, since much there trusts every local client; only the server that the plug-in came from can open ports for it.
/// </summary>
internal static class PluginNetwork
{
    /// <summary>The prefix length of the IPv6 addresses in one home.</summary>
    private const int HomeBits = 56;

    /// <summary>IPv4 networks that aren't public.</summary>
    private static readonly IPNetwork[] s_closed =
    [
        .. new[]
        {
            "0.0.0.0/8", "10.0.0.0/8", "100.64.0.0/10", "127.0.0.0/8", "169.254.0.0/16", "172.16.0.0/12", "192.0.0.0/24", "192.168.0.0/16",
            "198.18.0.0/15", "224.0.0.0/3",
        }.Select(static text => IPNetwork.Parse(text)),
    ];

    /// <summary>The public IPv6 addresses, then networks among them that only wrap an IPv4 address.</summary>
    private static readonly IPNetwork s_world = IPNetwork.Parse("2000::/3");
    private static readonly IPNetwork[] s_wrapping = [IPNetwork.Parse("2001::/32"), IPNetwork.Parse("2002::/16")];
    private static readonly IPNetwork s_translated = IPNetwork.Parse("64:ff9b::/96");

    private static readonly HttpRequestOptionsKey<IPAddress> s_reached = new("reached");

    private static readonly Lazy<HttpClient> s_client = new(static () => new HttpClient(new SocketsHttpHandler
    {
        // Checks each request, and each redirect.
        ConnectCallback = static (question, end) => Connect(question, end),
        PooledConnectionLifetime = TimeSpan.Zero,
        UseProxy = false,
        UseCookies = false,
    })
    {
        Timeout = Timeout.InfiniteTimeSpan,
    });

    private static Origin s_origin = new(null, null, []);

    /// <summary>The server that the plug-in came from.</summary>
    /// <param name="Address">Null until the server has answered.</param>
    /// <param name="Doors">The ports that it has opened for plug-ins.</param>
    private sealed record Origin(Uri? Server, IPAddress? Address, HashSet<int> Doors);

    public static bool IsServedFrom(string url) =>
        ServerAt(url) is var server && server?.Authority == s_origin.Server?.Authority && server?.Scheme == s_origin.Server?.Scheme;

    public static void ServeFrom(string url)
    {
        if (!IsServedFrom(url))
        {
            var server = ServerAt(url);
            s_origin = new(server, server is not null && IsHere(server) ? IPAddress.Parse(server.DnsSafeHost) : null, []);
        }
    }

    /// <summary>Opens the ports that the server has named.</summary>
    public static void OpenDoors(IEnumerable<int> ports) => s_origin = s_origin with { Doors = [.. ports] };

    public static bool IsDoor(IPAddress address, int port)
    {
        var plain = PlainOf(address);
        return plain.Equals(s_origin.Address) && (port == s_origin.Server!.Port || s_origin.Doors.Contains(port)) || IsOutside(plain);
    }

    /// <summary>Whether an address is on this machine.</summary>
    public static bool IsHere(Uri address) => IPAddress.TryParse(address.DnsSafeHost, out var ip) && IPAddress.IsLoopback(ip);

    public static async Task<HttpResponseMessage> Ask(string url, CancellationToken end)
    {
        using var question = new HttpRequestMessage(HttpMethod.Get, url);
        var answer = await s_client.Value.SendAsync(question, HttpCompletionOption.ResponseHeadersRead, end).ConfigureAwait(false);
        var origin = s_origin;
        if (IsOrigin(question.RequestUri!) && question.Options.TryGetValue(s_reached, out var address))
        {
            Interlocked.CompareExchange(ref s_origin, origin with { Address = address }, origin);
        }
        return answer;
    }

    private static Uri? ServerAt(string url) => Uri.TryCreate(url, UriKind.Absolute, out var server) ? server : null;

    /// <summary>Whether a request goes to the plug-in's server, which proves its identity by HTTPS, whatever its name resolves to.</summary>
    private static bool IsOrigin(Uri address) =>
        address.Scheme == Uri.UriSchemeHttps && s_origin.Server is { } server && server.Scheme == address.Scheme && server.Authority == address.Authority;

    /// <summary>Connects to the very address that was checked: the next time, the name may resolve to another one.</summary>
    private static async ValueTask<Stream> Connect(SocketsHttpConnectionContext question, CancellationToken end)
    {
        var (name, port) = (question.DnsEndPoint.Host, question.DnsEndPoint.Port);
        var mayBeHome = IsOrigin(question.InitialRequestMessage.RequestUri!);
        Exception? failure = null;
        foreach (var address in await Dns.GetHostAddressesAsync(name, end).ConfigureAwait(false))
        {
            if (!mayBeHome && !IsDoor(address, port))
            {
                continue;
            }
            var socket = new Socket(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
            try
            {
                await socket.ConnectAsync(address, port, end).ConfigureAwait(false);
                question.InitialRequestMessage.Options.Set(s_reached, PlainOf(address));
                return new NetworkStream(socket, true);
            }
            catch (Exception e)
            {
                socket.Dispose();
                failure = e;
            }
        }
        throw failure ?? new HttpRequestException($"{name}:{port} is closed to plug-ins");
    }

    private static IPAddress PlainOf(IPAddress address) => address.IsIPv4MappedToIPv6 ? address.MapToIPv4()
        : address.AddressFamily == AddressFamily.InterNetworkV6 && s_translated.Contains(address) ? new IPAddress(address.GetAddressBytes()[^4..])
        : address;

    private static bool IsOutside(IPAddress plain) => (plain.AddressFamily == AddressFamily.InterNetwork
        ? !Array.Exists(s_closed, network => network.Contains(plain))
        : s_world.Contains(plain) && !Array.Exists(s_wrapping, network => network.Contains(plain))) && !IsNeighbour(plain);

    /// <summary>Whether an address belongs to the home network: machines there, this one included, may have public addresses.</summary>
    private static bool IsNeighbour(IPAddress plain) => NetworkInterface.GetAllNetworkInterfaces()
        .SelectMany(static card => card.GetIPProperties().UnicastAddresses)
        .Any(own => own.Address.AddressFamily == plain.AddressFamily && HaveSameStart(own.Address, plain,
            plain.AddressFamily == AddressFamily.InterNetwork ? own.PrefixLength : Math.Min(own.PrefixLength, HomeBits)));

    private static bool HaveSameStart(IPAddress a, IPAddress b, int bits)
    {
        var (first, second) = (a.GetAddressBytes(), b.GetAddressBytes());
        return first.AsSpan(0, bits / 8).SequenceEqual(second.AsSpan(0, bits / 8)) && (bits % 8 == 0 || (first[bits / 8] ^ second[bits / 8]) >> 8 - bits % 8 == 0);
    }
}
