using System.Net;
using Client.Net;

namespace Client.Community;

/// <summary>
/// Where plug-ins may come from: the game's own server on this machine, or a host that somebody has named here. A friend's server gives none,
/// since that would be a stranger's program on the player's machine.
/// </summary>
public static class PluginHosts
{
    private const string Key = "plugin_host";
    private const string Encrypted = "https://";
    private const string Plain = "http://";

    /// <summary>Whoever names a host trusts it. It must prove who it is.</summary>
    public static string Chosen
    {
        get => Preferences.GetString(Key);
        set
        {
            Preferences.SetString(Key, value.Trim());
            Preferences.Save();
        }
    }

    /// <summary>Notes the hosts in the settings; false when there are none, and everything stays off.</summary>
    internal static bool Find()
    {
        var chosen = Chosen.Replace(Encrypted, "").TrimEnd('/');
        var own = Uri.TryCreate(NetConfig.GateWayWWW_IP, UriKind.Absolute, out var server) && IsHere(server) ? server.Authority : "";
        (Config.Scheme, var host) = chosen.Length > 0 ? (Encrypted, chosen) : (Plain, own);
        (Config.AssetDownloadCDNUrl_1, Config.AssetDownloadCDNUrl_2) = (host, host);
        return host.Length > 0;
    }

    /// <summary>Nobody on the way can change what comes from there.</summary>
    internal static bool IsSafe(string url) =>
        Uri.TryCreate(url, UriKind.Absolute, out var address) && (address.Scheme == Uri.UriSchemeHttps || address.Scheme == Uri.UriSchemeHttp && IsHere(address));

    /// <summary>On this machine, the other doors take whoever knocks for the player.</summary>
    internal static bool IsDoor(IPAddress address, int port)
    {
        var plain = address.IsIPv4MappedToIPv6 ? address.MapToIPv4() : address;
        return !(IPAddress.IsLoopback(plain) || plain.Equals(IPAddress.Any) || plain.Equals(IPAddress.IPv6Any)) || Doors.Contains(port);
    }

    /// <summary>The ports that the hosts have named for plug-ins.</summary>
    internal static HashSet<int> Doors { get; set; } = [];

    private static bool IsHere(Uri address) => IPAddress.TryParse(address.Host, out var ip) && IPAddress.IsLoopback(ip);
}
