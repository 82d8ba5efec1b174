using System.Collections;
using System.Net;
using System.Net.Sockets;
using Client.Data;

namespace Client.Net;

/// <summary>The server that the game connects to: the one that the player has entered, or one on this machine. All other code gets it here.</summary>
public static class ServerAddress
{
    private const string Key = "server";
    private const string PreviousKey = "server_before";
    private const int DefaultPort = 8110;

    /// <summary>The name of any server on this machine, whether the game's own or one for friends, since both have the same accounts.</summary>
    public const string LocalName = "here";

    private static readonly TimeSpan s_lookupTimeout = TimeSpan.FromSeconds(5);

    /// <summary>The result of the last search, null before the first; and the server that the gateway connection leads to.</summary>
    private static ServerEndpoint? s_current, s_contacted;

    /// <param name="Name"><see cref="LocalName"/>, or the address that the player has entered.</param>
    /// <param name="Web">Its web address; empty for none.</param>
    /// <param name="Route">Null when no IP address was found.</param>
    private sealed record ServerEndpoint(string Name, string Web, ServerRoute? Route);

    /// <summary>The web address of the server in use, without a trailing slash; empty while there is none.</summary>
    public static string Web
    {
        get => s_current?.Web ?? "";
        internal set => Use(value.Length == 0 ? null : new(GetName(value), value, null));
    }

    /// <summary>
    /// The name of the server that the game has last connected to, or tried to; <see cref="LocalName"/> before that. It comes from the player's input,
    /// never from what a server reports about itself.
    /// </summary>
    public static string ContactedName => s_contacted?.Name ?? LocalName;

    /// <summary>The <see cref="ServerRoute"/> of the gateway connection. Scripts also send it, since login tokens are signed for it.</summary>
    public static string Route => s_contacted?.Route?.ToString() ?? "";

    /// <summary>The data folder of servers that this player runs on this machine.</summary>
    public static string LocalServerFolder => Path.Combine(Application.persistentDataPath, "server");

    /// <summary>Finds or starts a server on this machine and returns its web address; null for a program without one.</summary>
    public static Func<Task<string>>? FindOrStartLocalServer { get; set; }

    /// <summary>Overrides the player's choice until they make another one; "none" for no address, null to override nothing.</summary>
    public static string? SessionOverride { get; set; }

    /// <summary>Why the server can't be reached, if the player can do something about it; otherwise empty. {0} stands for <see cref="ProblemFile"/>.</summary>
    public static string Problem { get; private set; } = "";

    public static string ProblemFile { get; private set; } = "";

    /// <summary>The address as the player has entered it; empty for this machine.</summary>
    public static string Chosen
    {
        get => SessionOverride ?? Preferences.GetString(Key);
        set
        {
            // Empty and invalid addresses, for which Parse returns null, aren't remembered.
            if (Parse(Chosen) is not null && Chosen != value.Trim())
            {
                Preferences.SetString(PreviousKey, Chosen);
            }
            SessionOverride = null;
            Preferences.SetString(Key, value.Trim());
            Preferences.Save();
        }
    }

    /// <summary>The friend's server that the player used last before the current one; empty for none.</summary>
    public static string Previous => Preferences.GetString(PreviousKey);

    /// <summary>The server is on this machine, and is started if it isn't running.</summary>
    internal static bool UsesLocalServer => FindOrStartLocalServer is not null && Parse(Chosen) is null;

    /// <summary>False when there is no server to connect to.</summary>
    public static bool HasServer => FindOrStartLocalServer is not null || TargetUrl.Length > 0;

    /// <summary>Whether there was a search for a server, successful or not.</summary>
    internal static bool HasSearched => s_current is not null;

    /// <summary>The web address to go to; empty for that of the server on this machine.</summary>
    private static string TargetUrl => Parse(Chosen) ?? (FindOrStartLocalServer is null ? Web : "");

    /// <summary>Completes the player's input, such as "192.168.0.7", to a web address; null if it is invalid.</summary>
    public static string? Parse(string text)
    {
        text = text.Trim().TrimEnd('/');
        if (text is "" or "none" || !Uri.TryCreate(text.Contains("://") ? text : "http://" + text, UriKind.Absolute, out var url)
            || (url.Scheme != Uri.UriSchemeHttp && url.Scheme != Uri.UriSchemeHttps))
        {
            return null;
        }
        var hasNoPort = url.IsDefaultPort && url.Scheme == Uri.UriSchemeHttp && !text.EndsWith(":80", StringComparison.Ordinal);
        return new UriBuilder(url.Scheme, url.IdnHost, hasNoPort ? DefaultPort : url.Port).Uri.GetLeftPart(UriPartial.Authority);
    }

    /// <summary>Searches for the server before each attempt to connect: the one on this machine may have ended with the game that had started it.</summary>
    internal static IEnumerator FindServer()
    {
        var target = TargetUrl;
        var search = Task.Run(() => Search(target));
        yield return new WaitUntil(() => search.IsCompleted);
        if (search.Exception?.InnerException is { } reason)
        {
            SetProblem((reason as Server.ServerDataException)?.MessageFormat, (reason as Server.ServerDataException)?.File);
            WireLog.InfoThrottled($"Can't start or find a server on this machine: {reason.Message}");
        }
        // If the player has entered another address meanwhile, another search looks for that one.
        if (target == TargetUrl)
        {
            Use(search.IsCompletedSuccessfully ? search.Result : new(LocalName, "", null));
        }
    }

    /// <summary>The route to send with a request to this address; null for servers other than the one in use.</summary>
    internal static string? GetRoute(string url) =>
        s_current?.Route is { } route && url.StartsWith(route.Web + "/", StringComparison.Ordinal) ? route.ToString() : null;

    /// <summary>Remembers the server that the gateway connection leads to, since the player may enter another address meanwhile.</summary>
    internal static void OnConnecting() => s_contacted = s_current;

    /// <summary>Sets a problem that the player can do something about; null for none.</summary>
    internal static void SetProblem(string? problem, string? file = null) => (Problem, ProblemFile) = (problem ?? "", file ?? "");

    /// <summary>For tests.</summary>
    internal static void Reset()
    {
        Use(null);
        (s_contacted, FindOrStartLocalServer) = (null, null);
    }

    private static void Use(ServerEndpoint? serverEndpoint)
    {
        s_current = serverEndpoint;
        DevConfig.MapDownloadUrl = Web.Length > 0 ? Web + "/maps/" : "";
    }

    private static async Task<ServerEndpoint> Search(string target)
    {
        var address = target.Length == 0 && FindOrStartLocalServer is { } find ? await find().ConfigureAwait(false) : target;
        return new(GetName(address), address, await ResolveRoute(address).ConfigureAwait(false));
    }

    /// <summary>Finds the server's IP address, which the connections to the gateway, rooms and chat then use.</summary>
    private static async Task<ServerRoute?> ResolveRoute(string address)
    {
        try
        {
            if (!Uri.TryCreate(address, UriKind.Absolute, out var url))
            {
                return null;
            }
            var lookup = Dns.GetHostAddressesAsync(url.DnsSafeHost, AddressFamily.InterNetwork);
            // If it fails after the timeout, nobody is interested any more.
            _ = lookup.ContinueWith(static late => late.Exception, TaskContinuationOptions.OnlyOnFaulted);
            return await lookup.WaitAsync(s_lookupTimeout).ConfigureAwait(false) is [var ip, ..] ? new(ip.ToString(), address) : null;
        }
        catch (Exception e) when (e is SocketException or TimeoutException or ArgumentException)
        {
            // The first request to the server will show why.
            return null;
        }
    }

    private static string GetName(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var url) || url.IsLoopback)
        {
            return LocalName;
        }
        return IPAddress.TryParse(url.Host, out var ip) && IsLocalAddress(ip) ? LocalName : address;
    }

    private static bool IsLocalAddress(IPAddress address)
    {
        try
        {
            // Only an address of this machine can be bound.
            using var socket = new Socket(address.AddressFamily, SocketType.Dgram, ProtocolType.Udp);
            socket.Bind(new IPEndPoint(address, 0));
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }
}
