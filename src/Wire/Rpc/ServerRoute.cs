using System.Net;
using System.Net.Sockets;

namespace Wire;

/// <summary>
/// How a game gets to its server. Behind a forwarded port, in a container or under a name, a server doesn't know that by itself: so the game says it,
/// and what the server answers leads the same way.
/// </summary>
/// <param name="Ip">Four numbers. All doors are there, under the ports that the server knows them by.</param>
/// <param name="Web">What all web addresses begin with; null when nobody has said it.</param>
public sealed record ServerRoute(string Ip, string? Web = null)
{
    /// <summary>Web requests say it here.</summary>
    public const string Header = "X-Server-Route";

    /// <summary>Null for a text that is none.</summary>
    public static ServerRoute? Read(string? text) => text?.Split(' ') is [var ip, var web]
        && IPAddress.TryParse(ip, out var address) && address.AddressFamily == AddressFamily.InterNetwork && address.ToString() == ip
        && Uri.TryCreate(web, UriKind.Absolute, out var url) && url.Scheme is ("http" or "https") && url.UserInfo.Length == 0
        && url.GetLeftPart(UriPartial.Authority) == web ? new(ip, web) : null;

    /// <summary>What the server itself can see of it.</summary>
    /// <param name="door">Its own end of a link.</param>
    public static ServerRoute To(EndPoint? door) =>
        new(door is IPEndPoint { Address: var ip } ? (ip.IsIPv4MappedToIPv6 ? ip.MapToIPv4() : ip).ToString() : IPAddress.Loopback.ToString());

    public string WebAt(int port) => Web ?? $"http://{Ip}:{port}";

    /// <summary>As it travels, and as a <see cref="LoginToken"/> vouches for it.</summary>
    public override string ToString() => Web is null ? Ip : $"{Ip} {Web}";
}
