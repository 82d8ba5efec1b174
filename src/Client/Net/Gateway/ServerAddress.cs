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

    private static string s_inUse = Here;

    /// <summary>
    /// The server on the other end of the link to the gateway, by what the player calls it: nothing that a server tells about itself counts.
    /// </summary>
    public static string Reached { get; private set; } = Here;

    /// <summary>All that the player certainly has an account on, if they have any.</summary>
    internal static IEnumerable<string> Known =>
        new[] { Here, NameOf(Read(Preferences.GetString(Key))), NameOf(Read(OfThisRun ?? "")) }.Distinct();

    /// <summary>Finds or starts a server on this machine and gives its web address; null for a program without one.</summary>
    public static Func<Task<string>>? OwnServer { get; set; }

    /// <summary>Takes the place of the player's choice; null leaves it to them.</summary>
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
            Preferences.SetString(Key, value.Trim());
            Preferences.Save();
        }
    }

    /// <summary>One on this machine, which is started where there is none.</summary>
    internal static bool IsOwn => OwnServer is not null && Read(Chosen) is null;

    /// <summary>False when the game has nobody to ask.</summary>
    public static bool IsKnown => OwnServer is not null || NetConfig.GateWayWWW_IP.Length > 0 || Read(Chosen) is not null;

    /// <summary>The web address that a player means with "192.168.0.7" or the like; null when it can't be one.</summary>
    public static string? Read(string text)
    {
        text = text.Trim().TrimEnd('/');
        if (text is "" or "none" || !Uri.TryCreate(text.Contains("://") ? text : "http://" + text, UriKind.Absolute, out var url)
            || (url.Scheme != Uri.UriSchemeHttp && url.Scheme != Uri.UriSchemeHttps))
        {
            return null;
        }
        return url.IsDefaultPort && url.Scheme == Uri.UriSchemeHttp && !text.EndsWith(":80", StringComparison.Ordinal)
            ? $"http://{url.Host}:{DefaultPort}"
            : url.GetLeftPart(UriPartial.Authority);
    }

    /// <summary>Before each look for the gateway: the server on this machine may have gone with the window that had it.</summary>
    internal static IEnumerator Find()
    {
        (Problem, ProblemFile) = ("", "");
        if (Read(Chosen) is { } chosen)
        {
            Use(chosen, NameOf(chosen));
        }
        else if (OwnServer is { } find)
        {
            var search = Task.Run(find);
            yield return new WaitUntil(() => search.IsCompleted);
            if (search.IsCompletedSuccessfully)
            {
                Use(search.Result, Here);
            }
            else
            {
                var why = search.Exception?.InnerException;
                (Problem, ProblemFile) = why is Server.ServerDataException data ? (data.Pattern, data.File) : ("", "");
                Debug.LogWarning($"There is no server on this machine: {why?.Message}");
            }
        }
    }

    /// <summary>The link is being made; the player may name another server meanwhile.</summary>
    internal static void SetReached() => Reached = s_inUse;

    /// <summary>For tests.</summary>
    internal static void Forget() => s_inUse = Reached = Here;

    private static void Use(string address, string name) =>
        (NetConfig.GateWayWWW_IP, DevConfig.MapDownloadUrl, s_inUse) = (address, address + "/maps/", name);

    private static string NameOf(string? address)
    {
        if (address is null || !Uri.TryCreate(address, UriKind.Absolute, out var url) || url.IsLoopback)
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
