using System.Net;
using System.Net.Sockets;

namespace Wire;

/// <summary>
/// How a game reaches its server. Behind a forwarded port, in a container or under a domain name, a server can't know that by itself. So the game reports it,
/// and the addresses in the server's responses use the same route.
/// </summary>
/// <param name="Ip">An IPv4 address. It leads to all ports on which the server listens.</param>
/// <param name="Web">The beginning of all web addresses; null if it isn't known.</param>
public sealed record ServerRoute(string Ip, string? Web = null)
{
    /// <summary>The header of web requests that contains the route.</summary>
    public const string Header = "X-Server-Route";

    /// <summary>Reads a route that a game reports, which always has both parts. Null for any other text.</summary>
    public static ServerRoute? Parse(string? text) => text?.Split(' ') is [var ip, var web]
        && IPAddress.TryParse(ip, out var address) && address.AddressFamily == AddressFamily.InterNetwork && address.ToString() == ip
        && Uri.TryCreate(web, UriKind.Absolute, out var url) && url.Scheme is ("http" or "https") && url.UserInfo.Length == 0
        && url.GetLeftPart(UriPartial.Authority) == web ? new(ip, web) : null;

    /// <summary>The route as the server itself can see it.</summary>
    /// <param name="localEndPoint">The server's end of a connection.</param>
    public static ServerRoute To(EndPoint? localEndPoint)
    {
        var address = (localEndPoint as IPEndPoint)?.Address ?? IPAddress.Loopback;
        return new((address.IsIPv4MappedToIPv6 ? address.MapToIPv4() : address).ToString());
    }

    public string GetWebUrl(int port) => Web ?? $"http://{Ip}:{port}";

    /// <summary>The form that is sent, and signed by a <see cref="SignedChallenge"/>.</summary>
    public override string ToString() => Web is null ? Ip : $"{Ip} {Web}";
}
