using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace Client.Community;

/// <summary>
/// Decides what plug-ins can reach: downloads, images, connections and messages to the log server all check <see cref="IsAllowed"/>. The player's machine
/// and home network are closed to plug-ins, since much there trusts every local client. The exception is the server that the plug-in came from: its port,
/// and others that it names.
/// </summary>
internal static class PluginNetwork
{
    /// <summary>The prefix length of the IPv6 addresses in one home.</summary>
    private const int HomePrefixLength = 56;

    /// <summary>IPv4 networks that aren't public.</summary>
    private static readonly IPNetwork[] s_privateNetworks =
    [
        .. new[]
        {
            "0.0.0.0/8", "10.0.0.0/8", "100.64.0.0/10", "127.0.0.0/8", "169.254.0.0/16", "172.16.0.0/12", "192.0.0.0/24", "192.168.0.0/16",
            "198.18.0.0/15", "224.0.0.0/3",
        }.Select(static text => IPNetwork.Parse(text)),
    ];

    /// <summary>The public IPv6 addresses, then networks among them that only wrap an IPv4 address.</summary>
    private static readonly IPNetwork s_publicIPv6 = IPNetwork.Parse("2000::/3");
    private static readonly IPNetwork[] s_tunnelNetworks = [IPNetwork.Parse("2001::/32"), IPNetwork.Parse("2002::/16")];

    /// <summary>IPv6 addresses that stand for the IPv4 address in their last four bytes.</summary>
    private static readonly IPNetwork s_nat64 = IPNetwork.Parse("64:ff9b::/96");

    private static readonly HttpRequestOptionsKey<IPAddress> s_connectedAddress = new("reached");

    private static readonly Lazy<HttpClient> s_client = new(static () => new HttpClient(new SocketsHttpHandler
    {
        // Checks the address for each request and redirect, since no connection is used twice.
        ConnectCallback = static (request, cancellation) => Connect(request, cancellation),
        PooledConnectionLifetime = TimeSpan.Zero,
        UseProxy = false,
        UseCookies = false,
    })
    {
        Timeout = Timeout.InfiniteTimeSpan,
    });

    private static Origin s_origin = new(null, null, []);

    /// <summary>The server that the plug-in came from.</summary>
    /// <param name="Address">Known at once if the URL has a loopback address; otherwise null until the server has answered by HTTPS.</param>
    /// <param name="Ports">Further ports of the server that plug-ins may use.</param>
    private sealed record Origin(Uri? Server, IPAddress? Address, HashSet<int> Ports);

    public static bool IsCurrentOrigin(string url) =>
        ParseUrl(url) is var server && server?.Authority == s_origin.Server?.Authority && server?.Scheme == s_origin.Server?.Scheme;

    public static void SetOrigin(string url)
    {
        if (!IsCurrentOrigin(url))
        {
            var server = ParseUrl(url);
            s_origin = new(server, server is not null && IsLocal(server) ? IPAddress.Parse(server.DnsSafeHost) : null, []);
        }
    }

    /// <summary>Lets plug-ins use the ports that their server has named.</summary>
    public static void AllowPorts(IEnumerable<int> ports) => s_origin = s_origin with { Ports = [.. ports] };

    public static bool IsAllowed(IPAddress address, int port)
    {
        var plainAddress = ToPlainAddress(address);
        return plainAddress.Equals(s_origin.Address) && (port == s_origin.Server!.Port || s_origin.Ports.Contains(port)) || IsPublic(plainAddress);
    }

    /// <summary>Whether the host of a URL is a loopback address. Names don't count, not even localhost.</summary>
    public static bool IsLocal(Uri url) => IPAddress.TryParse(url.DnsSafeHost, out var ip) && IPAddress.IsLoopback(ip);

    public static async Task<HttpResponseMessage> SendRequest(string url, CancellationToken cancellation)
    {
        using var request = new HttpRequestMessage(HttpMethod.Get, url);
        var response = await s_client.Value.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, cancellation).ConfigureAwait(false);
        var origin = s_origin;
        if (IsOriginServer(request.RequestUri!) && request.Options.TryGetValue(s_connectedAddress, out var address))
        {
            Interlocked.CompareExchange(ref s_origin, origin with { Address = address }, origin);
        }
        return response;
    }

    private static Uri? ParseUrl(string url) => Uri.TryCreate(url, UriKind.Absolute, out var server) ? server : null;

    /// <summary>Whether a URL leads to the plug-in's server by HTTPS: this proves the server's identity, whatever its name resolves to.</summary>
    private static bool IsOriginServer(Uri url) =>
        url.Scheme == Uri.UriSchemeHttps && s_origin.Server is { } server && server.Scheme == url.Scheme && server.Authority == url.Authority;

    /// <summary>Connects to exactly the address that was checked: a second lookup of the name could return another one.</summary>
    private static async ValueTask<Stream> Connect(SocketsHttpConnectionContext request, CancellationToken cancellation)
    {
        var (name, port) = (request.DnsEndPoint.Host, request.DnsEndPoint.Port);
        var isOriginServer = IsOriginServer(request.InitialRequestMessage.RequestUri!);
        Exception? failure = null;
        foreach (var address in await Dns.GetHostAddressesAsync(name, cancellation).ConfigureAwait(false))
        {
            if (!isOriginServer && !IsAllowed(address, port))
            {
                continue;
            }
            var socket = new Socket(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
            try
            {
                await socket.ConnectAsync(address, port, cancellation).ConfigureAwait(false);
                request.InitialRequestMessage.Options.Set(s_connectedAddress, ToPlainAddress(address));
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

    private static IPAddress ToPlainAddress(IPAddress address) => address.IsIPv4MappedToIPv6 ? address.MapToIPv4()
        : address.AddressFamily == AddressFamily.InterNetworkV6 && s_nat64.Contains(address) ? new IPAddress(address.GetAddressBytes()[^4..])
        : address;

    private static bool IsPublic(IPAddress plainAddress) => (plainAddress.AddressFamily == AddressFamily.InterNetwork
        ? !Array.Exists(s_privateNetworks, network => network.Contains(plainAddress))
        : s_publicIPv6.Contains(plainAddress) && !Array.Exists(s_tunnelNetworks, network => network.Contains(plainAddress))) && !IsInHomeNetwork(plainAddress);

    /// <summary>Whether an address belongs to the home network: machines there, this one included, may have public addresses.</summary>
    private static bool IsInHomeNetwork(IPAddress plainAddress) => NetworkInterface.GetAllNetworkInterfaces()
        .SelectMany(static adapter => adapter.GetIPProperties().UnicastAddresses)
        .Any(local => local.Address.AddressFamily == plainAddress.AddressFamily && HaveSamePrefix(local.Address, plainAddress,
            plainAddress.AddressFamily == AddressFamily.InterNetwork ? local.PrefixLength : Math.Min(local.PrefixLength, HomePrefixLength)));

    private static bool HaveSamePrefix(IPAddress a, IPAddress b, int bits)
    {
        var (first, second) = (a.GetAddressBytes(), b.GetAddressBytes());
        return first.AsSpan(0, bits / 8).SequenceEqual(second.AsSpan(0, bits / 8)) && (bits % 8 == 0 || (first[bits / 8] ^ second[bits / 8]) >> 8 - bits % 8 == 0);
    }
}
