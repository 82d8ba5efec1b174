using Client.Net;

namespace Client.Sdk;

/// <summary>By what a server knows the player.</summary>
/// <param name="Server">As the player has named it.</param>
/// <param name="Private">Never leaves this machine. Null while there is no room on the disk for it, and the account must stay with its old secret.</param>
/// <param name="Old">By which the server may know the account still.</param>
internal sealed record ServerKey(string Server, string? Private, params string[] Old);

/// <summary>
/// The keys of the accounts that a guest has on servers, another for each that the player has named: none tells a server who they are on the next.
/// Each window that runs at the same time is another player with keys of its own.
/// </summary>
public static class GuestKeys
{
    private const int KeyLength = 64;
    private const int SecretLength = 32;
    private const int MostEarlier = 3;

    /// <summary>Ends each line, so that half a line counts for nothing.</summary>
    private const string End = ".";

    /// <summary>
    /// Held as long as the program runs, so that no other window takes the same. It only grows, a line for each key, so that no sudden end costs an
    /// account. Lines of older games stay: they have secrets that travelled. First stands one alone, which once was the only one, for all servers.
    /// </summary>
    private static FileStream? s_file;
    private static List<ServerKey> s_keys = [];

    /// <summary>The secret from when there was only one, if there was.</summary>
    private static string? s_shared;

    private static IEnumerable<ServerKey> Named =>
        s_keys.Where(static key => key.Server != ServerAddress.Here).Reverse().DistinctBy(static key => key.Private ?? key.Old[0]);

    /// <summary>
    /// Where the player may know the server from that is reached now, the latest first; an empty text stands for all from when they had one secret.
    /// </summary>
    public static string[] Earlier() => [.. Named.Take(MostEarlier).Select(static key => key.Server), .. s_shared is null ? Array.Empty<string>() : [""]];

    /// <summary>The server that is reached now is one of <see cref="Earlier"/>.</summary>
    public static void KeepFrom(string earlier) =>
        Add(earlier.Length == 0 ? new(ServerAddress.Reached, null, s_shared!) : Find(earlier)! with { Server = ServerAddress.Reached });

    /// <summary>Nobody knows the player there.</summary>
    public static void BeginAnew() => Add(new(ServerAddress.Reached, null));

    /// <summary>
    /// What the gateway at the other end of the link wants to hear, once it has asked. Null when only the player can tell whether the server is one that
    /// they know, with a new address; empty while there is no room for the key.
    /// </summary>
    public static string? Answer(string question) =>
        Get() is { } key ? key.Private is null ? "" : LoginToken.Write(key.Private, key.Old, question, RpcClient.ins.Gateway) : null;

    internal static ServerKey? Get()
    {
        Open();
        return Find(ServerAddress.Reached) switch
        {
            { Private: null } waiting => Add(waiting),
            null when Earlier().Length == 0 => Add(new(ServerAddress.Reached, null)),
            var known => known,
        };
    }

    /// <summary>Gives the file back. For tests.</summary>
    internal static void Release()
    {
        s_file?.Dispose();
        (s_file, s_keys, s_shared) = (null, [], null);
    }

    private static ServerKey? Find(string server) => s_keys.FindLast(key => key.Server == server);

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
        var old = lines.Skip(1).Select(ReadSecrets).OfType<ServerKey>().ToArray();
        if (s_keys.Count > 0 || old.Length > 0)
        {
            // Later it was that of this machine's server, and of no other.
            s_shared = s_keys.Concat(old).Any(key => key.Old.Contains(lines[0])) && !old.Any(key => key.Old[0] == lines[0]) ? lines[0] : null;
        }
        else if (IsHex(lines[0], SecretLength))
        {
            s_shared = lines[0];
            old = [.. ServerAddress.Known.Select(server => new ServerKey(server, null, lines[0]))];
        }
        else
        {
            file.SetLength(0);
            // Older games throw away a file that begins otherwise.
            TryWrite(LoginToken.NewKey()[..SecretLength]);
            Add(new(ServerAddress.Here, null));
        }
        foreach (var known in old.Where(static known => Find(known.Server) is null))
        {
            Add(known);
        }
    }

    private static ServerKey? ReadKey(string line) => line.Split(' ') is [var key, var server, .. var old, End]
        && IsHex(key, KeyLength) && old.All(static secret => IsHex(secret, SecretLength)) ? new(server, key, old) : null;

    /// <summary>As older games wrote them: a secret, the server, and by what that may have known the player before.</summary>
    private static ServerKey? ReadSecrets(string line) => line.Split(' ') is [var secret, var server, .. { Length: <= 1 } before]
        && before.Prepend(secret).All(static secret => IsHex(secret, SecretLength)) ? new(server, null, [secret, .. before]) : null;

    private static bool IsHex(string text, int length) => text.Length == length && text.All(char.IsAsciiHexDigit);

    /// <summary>Without a key of its own it gets one.</summary>
    private static ServerKey Add(ServerKey key)
    {
        // A server that has moved knows the player by the same under both addresses.
        var known = key.Private ?? (key.Old is [var own, ..] && own != s_shared ? s_keys.Find(other => other.Old.FirstOrDefault() == own)?.Private : null);
        key = key with { Private = known ?? LoginToken.NewKey() };
        if (!TryWrite($"\n{string.Join(' ', [key.Private, key.Server, .. key.Old, End])}") && known is null && key.Old.Length > 0)
        {
            // The server would forget the old secret, and the new key would be lost with this run.
            key = key with { Private = null };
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
