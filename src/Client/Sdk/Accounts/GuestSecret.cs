using System.Security.Cryptography;
using Client.Net;

namespace Client.Sdk;

/// <summary>By what a server knows the player.</summary>
/// <param name="Server">As the player has named it.</param>
/// <param name="Before">By what it may know them still.</param>
public sealed record ServerKey(string Server, string Secret, string? Before = null);

/// <summary>
/// The random secrets by which gateways know a guest, another for each server that the player has named: whoever runs one can't go to the next as
/// their guest. Each window that runs at the same time is another player with secrets of its own.
/// </summary>
public static class GuestSecret
{
    private const int Length = 32;
    private const int MostEarlier = 3;

    /// <summary>
    /// Held as long as the program runs, so that no other window takes the same. It only grows, a line for each key, so that no sudden end costs an
    /// account. First stands a secret alone: once it was the only one, for all servers.
    /// </summary>
    private static FileStream? s_file;
    private static List<ServerKey> s_keys = [];

    private static IEnumerable<ServerKey> Named => s_keys.Where(static key => key.Server != ServerAddress.Here).Reverse().DistinctBy(static key => key.Secret);

    /// <summary>The secret from when there was only one, if there was.</summary>
    private static string? Shared => s_keys.Find(static key => key.Server == ServerAddress.Here)?.Before;

    /// <summary>
    /// Where the player may know the server from that is reached now, the latest first; an empty text stands for all from when they had one secret.
    /// </summary>
    public static string[] Earlier() => [.. Named.Take(MostEarlier).Select(static key => key.Server), .. Shared is null ? Array.Empty<string>() : [""]];

    /// <summary>Null when only the player can tell whether it is one that they know, with a new address.</summary>
    public static ServerKey? Get()
    {
        Open();
        var server = ServerAddress.Reached;
        return s_keys.FindLast(key => key.Server == server) ?? (Earlier().Length > 0 ? null : Add(new(server, NewSecret())));
    }

    /// <summary>The server that is reached now is one of <see cref="Earlier"/>.</summary>
    public static void KeepFrom(string earlier) => Add(earlier.Length == 0 ? new(ServerAddress.Reached, NewSecret(), Shared)
        : s_keys.FindLast(key => key.Server == earlier)! with { Server = ServerAddress.Reached });

    /// <summary>Nobody knows the player there.</summary>
    public static void BeginAnew() => Add(new(ServerAddress.Reached, NewSecret()));

    /// <summary>Gives the file back. For tests.</summary>
    internal static void Release()
    {
        s_file?.Dispose();
        (s_file, s_keys) = (null, []);
    }

    private static string NewSecret() => RandomNumberGenerator.GetHexString(Length, true);

    private static void Open()
    {
        for (var window = 1; s_file is null && window <= 16; window++)
        {
            try
            {
                s_file = new FileStream(Path.Combine(DataFolder.player.path, window == 1 ? "account.key" : $"account-{window}.key"),
                    FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
                Read(s_file);
            }
            catch (IOException)
            {
                // Another window has it.
            }
            catch (UnauthorizedAccessException e)
            {
                Debug.LogWarning(e.Message);
                break;
            }
        }
    }

    private static void Read(FileStream file)
    {
        var lines = new StreamReader(file).ReadToEnd().Split('\n');
        s_keys = [.. lines.Skip(1).Select(ReadKey).OfType<ServerKey>()];
        if (s_keys.Count > 0)
        {
            return;
        }
        if (!IsSecret(lines[0]))
        {
            var secret = NewSecret();
            file.SetLength(0);
            TryWrite(secret);
            Add(new(ServerAddress.Here, secret));
            return;
        }
        // Whoever has run a server that the player was on knows this one. Those that the player certainly knows learn another in its place.
        foreach (var server in ServerAddress.Known)
        {
            Add(new(server, NewSecret(), lines[0]));
        }
    }

    private static ServerKey? ReadKey(string line) => line.Split(' ') switch
    {
        [var secret, var server] when IsSecret(secret) => new(server, secret),
        [var secret, var server, var before] when IsSecret(secret) && IsSecret(before) => new(server, secret, before),
        _ => null,
    };

    private static bool IsSecret(string text) => text.Length == Length && text.All(char.IsAsciiHexDigit);

    private static ServerKey Add(ServerKey key)
    {
        if (!TryWrite($"\n{key.Secret} {key.Server}{(key.Before is null ? "" : " " + key.Before)}") && key.Before is { } known)
        {
            // The server would forget the old one, and the new one would be lost with this run.
            key = new(key.Server, known);
        }
        s_keys.Add(key);
        return key;
    }

    private static bool TryWrite(string text)
    {
        if (s_file is null)
        {
            return false;
        }
        try
        {
            RandomAccess.Write(s_file.SafeFileHandle, System.Text.Encoding.ASCII.GetBytes(text), RandomAccess.GetLength(s_file.SafeFileHandle));
            RandomAccess.FlushToDisk(s_file.SafeFileHandle);
            return true;
        }
        catch (IOException e)
        {
            Debug.LogWarning(e.Message);
            return false;
        }
    }
}
