using System.Collections;
using System.Net;
using System.Net.Sockets;
using Client.Data;

namespace Client.Net;

/// <summary>Which server the game goes to: the one that the player has named, or one on this machine.</summary>
public static class ServerAddress
{
    private const string Key = "server";
    private const int DefaultPort = 8110;

    /// <summary>What any server on this machine goes by: the game's own, or one for friends, which has the same accounts.</summary>
    public const string Here = "here";

    private static readonly TimeSpan s_timeToLookUp = TimeSpan.FromSeconds(5);
    private static readonly Place s_nowhere = new(Here, null);

    /// <summary>What the last search has found, and what the link to the gateway leads to.</summary>
    private static Place s_inUse = s_nowhere, s_reached = s_nowhere;

    /// <param name="Name">What the player calls it.</param>
    /// <param name="Route">Null when there is no way.</param>
    private sealed record Place(string Name, ServerRoute? Route);

    /// <summary>
    /// The server on the other end of the link to the gateway, by what the player calls it: nothing that a server tells about itself counts.
    /// </summary>
    public static string Reached => s_reached.Name;

    /// <summary>How the game has got to it. The gateway has to hear it with the question, since the answer vouches for it.</summary>
    public static string Route => s_reached.Route?.ToString() ?? "";

    /// <summary>What servers that this player runs on this machine keep.</summary>
    public static string OwnData => Path.Combine(Application.persistentDataPath, "server");

    /// <summary>Finds or starts a server on this machine and gives its web address; null for a program without one.</summary>
    public static Func<Task<string>>? OwnServer { get; set; }

    /// <summary>Takes the place of the player's choice until they make another one; null leaves it to them.</summary>
    public static string? OfThisRun { get; set; }

    /// <summary>Why this machine has no server, if that is something for the player; else empty. {0} stands for <see cref="ProblemFile"/>.</summary>
    public static string Problem { get; private set; } = "";

    public static string ProblemFile { get; private set; } = "";

    /// <summary>As the player has written it; empty for this machine.</summary>
    public static string Chosen
    {
        get => OfThisRun ?? Preferences.GetString(Key);
        set
        {
            OfThisRun = null;
            Preferences.SetString(Key, value.Trim());
            Preferences.Save();
        }
    }

    /// <summary>One on this machine, which is started where there is none.</summary>
    internal static bool IsOwn => OwnServer is not null && Read(Chosen) is null;

    /// <summary>False when the game has nobody to ask.</summary>
    public static bool IsKnown => OwnServer is not null || NetConfig.GateWayWWW_IP.Length > 0 || Read(Chosen) is not null;

    /// <summary>The web address to go to; empty for that of the server on this machine.</summary>
    private static string Aim => Read(Chosen) ?? (OwnServer is null ? NetConfig.GateWayWWW_IP : "");

    /// <summary>The web address that a player means with "192.168.0.7" or the like; null when it can't be one.</summary>
    public static string? Read(string text)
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

    /// <summary>Before each look for the gateway: the server on this machine may have gone with the window that had it.</summary>
    internal static IEnumerator Find()
    {
        while (true)
        {
            (Problem, ProblemFile) = ("", "");
            var aim = Aim;
            var address = aim;
            if (address.Length == 0)
            {
                if (OwnServer is not { } find)
                {
                    yield break;
                }
                var search = Task.Run(find);
                yield return new WaitUntil(() => search.IsCompleted);
                if (!search.IsCompletedSuccessfully)
                {
                    var why = search.Exception?.InnerException;
                    (Problem, ProblemFile) = why is Server.ServerDataException data ? (data.Pattern, data.File) : ("", "");
                    Debug.LogWarning($"There is no server on this machine: {why?.Message}");
                    yield break;
                }
                address = search.Result;
            }
            var route = FindRoute(address);
            yield return new WaitUntil(() => route.IsCompleted || Aim != aim);
            if (Aim == aim)
            {
                (NetConfig.GateWayWWW_IP, DevConfig.MapDownloadUrl, s_inUse) = (address, address + "/maps/", new(NameOf(address), route.Result));
                yield break;
            }
        }
    }

    /// <summary>What a request to this address has to say of the way; null for other servers than the one in use.</summary>
    internal static string? RouteTo(string url) =>
        s_inUse.Route is { } route && url.StartsWith(route.Web + "/", StringComparison.Ordinal) ? route.ToString() : null;

    /// <summary>The link is being made; the player may name another server meanwhile.</summary>
    internal static void SetReached() => s_reached = s_inUse;

    /// <summary>For tests.</summary>
    internal static void Forget() => s_inUse = s_reached = s_nowhere;

    /// <summary>A name is looked up here and nowhere else, so that all links lead to one machine.</summary>
    private static async Task<ServerRoute?> FindRoute(string address)
    {
        try
        {
            var found = Uri.TryCreate(address, UriKind.Absolute, out var url)
                ? await Dns.GetHostAddressesAsync(url.DnsSafeHost, AddressFamily.InterNetwork).WaitAsync(s_timeToLookUp).ConfigureAwait(false) : [];
            return found is [var ip, ..] ? new(ip.ToString(), address) : null;
        }
        catch (Exception e) when (e is SocketException or TimeoutException or ArgumentException)
        {
            Debug.Log($"{address}: {e.Message}");
            return null;
        }
    }

    private static string NameOf(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var url) || url.IsLoopback)
        {
            return Here;
        }
        return IPAddress.TryParse(url.Host, out var ip) && IsOfThisMachine(ip) ? Here : address;
    }

    private static bool IsOfThisMachine(IPAddress address)
    {
        try
        {
            // Only an own address can be taken.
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
