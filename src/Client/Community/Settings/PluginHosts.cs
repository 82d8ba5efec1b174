using Client.Net;

namespace Client.Community;

/// <summary>
/// Where plug-ins may come from: the game's own server on this machine, or a host that the player has entered. A friend's server provides no
/// plug-ins: they would be untrusted programs on the player's machine.
/// </summary>
public static class PluginHosts
{
    private const string Key = "plugin_host";
    private const string HttpsPrefix = "https://";
    private const string HttpPrefix = "http://";

    /// <summary>The host that the player has entered and therefore trusts; empty for none. It is only used over HTTPS.</summary>
    public static string Chosen
    {
        get => Preferences.GetString(Key);
        set
        {
            Preferences.SetString(Key, value.Trim());
            Preferences.Save();
        }
    }

    /// <summary>Whether the host has changed since the last <see cref="ApplyToConfig"/>: a running plug-in still comes from the old one.</summary>
    internal static bool HasChanged => !PluginNetwork.IsCurrentOrigin(Current.Scheme + Current.Host);

    private static (string Scheme, string Host) Current
    {
        get
        {
            var chosen = Chosen.Replace(HttpsPrefix, "").TrimEnd('/');
            var localHost = Uri.TryCreate(ServerAddress.Web, UriKind.Absolute, out var server) && PluginNetwork.IsLocal(server) ? server.Authority : "";
            return chosen.Length > 0 ? (HttpsPrefix, chosen) : (HttpPrefix, localHost);
        }
    }

    /// <summary>Writes the host into <see cref="Config"/>; false if there is none, so that plug-ins stay disabled.</summary>
    internal static bool ApplyToConfig()
    {
        (Config.Scheme, var host) = Current;
        (Config.AssetDownloadCDNUrl_1, Config.AssetDownloadCDNUrl_2) = (host, host);
        PluginNetwork.SetOrigin(Config.Scheme + host);
        return host.Length > 0;
    }

    /// <summary>Whether nobody can change downloads from an address on their way: they use HTTPS, or come from this machine.</summary>
    internal static bool IsSafe(string url) => Uri.TryCreate(url, UriKind.Absolute, out var address)
        && (address.Scheme == Uri.UriSchemeHttps || address.Scheme == Uri.UriSchemeHttp && PluginNetwork.IsLocal(address));
}
