using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Client.Net;

namespace Client.Sdk;

/// <summary>By what a server knows the player.</summary>
/// <param name="Server">As the player has named it.</param>
/// <param name="Private">Never leaves this machine.</param>
/// <param name="Store">Which accounts the server has there, as it says; 0 where it hasn't.</param>
internal sealed record ServerKey(string Server, string Private, long Store);

/// <summary>
/// The keys of the accounts that a guest has on servers, another for each that the player has named: none tells a server who they are on the next.
/// Each window that runs at the same time is another player with keys of its own.
/// </summary>
public static class GuestKeys
{
    private const int KeyLength = 64;
    private const int SecretLength = 32;
    private const int MostEarlier = 3;
    private const int MostWindows = 16;

    /// <summary>Ends each line, so that half a line counts for nothing.</summary>
    private const string End = ".";

    private static readonly List<ServerKey> s_keys = [];

    /// <summary>What the disk hasn't taken yet.</summary>
    private static readonly List<ServerKey> s_unsaved = [];

    /// <summary>
    /// Held as long as the program runs, so that no other window takes the same. It only grows, by an end of line and a new line for each key, so that
    /// no sudden end costs an account.
    /// </summary>
    private static FileStream? s_file;

    /// <summary>What the gateway has asked on this link, and which accounts it has.</summary>
    private static string s_question = "";
    private static long s_store;

    /// <summary>Where the player may know the server from that is reached now, the latest first.</summary>
    public static string[] Earlier() => [.. Candidates.Select(static key => key.Server)];

    /// <summary>The server that is reached now is one of <see cref="Earlier"/>.</summary>
    public static void KeepFrom(string earlier) => Add(Candidates.First(key => key.Server == earlier).Private);

    /// <summary>Nobody knows the player there.</summary>
    public static void BeginAnew() => Add(LoginToken.NewKey());

    /// <summary>
    /// What the gateway at the other end of the link wants to hear, once it has asked. Null when only the player can tell whether the server is one that
    /// they know, with a new address.
    /// </summary>
    /// <param name="store">Which accounts the gateway has; earlier ones don't say it.</param>
    public static string? Answer(string question, long store = 0)
    {
        (s_question, s_store) = (question, store);
        return Get() is { } key ? LoginToken.Write(key.Private, question, ServerAddress.Route,
            ServerAddress.Reached == ServerAddress.Here ? Server.LocalKey.Read(ServerAddress.OwnData) : null) : null;
    }

    /// <summary>Friends don't all update on the same day. Earlier servers know a map only by a key that is the same everywhere.</summary>
    public static bool IsServerEarlier { get; set; }

    /// <summary>
    /// Shows the server that one has a secret, like that of a map, by a key made of it. Like accounts, each server that the player has named knows another
    /// one: whoever runs one could pass on what it hears to the next.
    /// </summary>
    public static string Prove(string secret) =>
        LoginToken.Write(IsServerEarlier ? secret : KeyOf($"{secret} {ServerAddress.Reached}"), s_question, ServerAddress.Route);

    /// <summary>Until the disk has taken all keys it is asked again and again, since an account is lost with its key. False when it doesn't.</summary>
    internal static bool Save()
    {
        if (s_unsaved.Count > 0)
        {
            Open();
        }
        while (s_unsaved is [var key, ..])
        {
            if (s_file is null || !TryWrite(s_file, $"\n{key.Private} {key.Server} {(key.Store == 0 ? "" : $"{key.Store} ")}{End}"))
            {
                return false;
            }
            s_unsaved.RemoveAt(0);
        }
        return true;
    }

    internal static ServerKey? Get()
    {
        Open();
        var known = Find(ServerAddress.Reached);
        // Servers change addresses with each other, and their accounts may come to this machine or leave it. Keys of earlier games don't say of which they are.
        if (known is not null && (known.Store == 0 || known.Store == s_store || !IsStoreKnown))
        {
            return s_store == 0 || known.Store == s_store ? known : Add(known.Private);
        }
        return ServerAddress.Reached == ServerAddress.Here && !IsStoreKnown || Earlier().Length == 0 ? Add(LoginToken.NewKey()) : null;
    }

    /// <summary>Gives the file back. For tests.</summary>
    internal static void Release()
    {
        s_file?.Dispose();
        s_file = null;
        s_keys.Clear();
        s_unsaved.Clear();
        s_store = 0;
        IsServerEarlier = false;
    }

    /// <summary>The player has an account among those that the server has, wherever that was.</summary>
    private static bool IsStoreKnown => s_store != 0 && s_keys.Exists(static key => key.Store == s_store);

    /// <summary>
    /// Keys of earlier games stay among them: the server at their address may have been another one when it first said which accounts it has.
    /// </summary>
    private static IEnumerable<ServerKey> Candidates => s_keys
        .Where(static key => IsStoreKnown ? key.Store == s_store : key.Server != ServerAddress.Here && (s_store == 0 || key.Store == 0))
        .Reverse().DistinctBy(static key => key.Private).Take(MostEarlier);

    private static ServerKey? Find(string server) =>
        s_keys.FindLast(key => key.Server == server && key.Store == s_store) ?? s_keys.FindLast(key => key.Server == server);

    private static ServerKey Add(string privateKey)
    {
        var key = new ServerKey(ServerAddress.Reached, privateKey, s_store);
        s_keys.Add(key);
        s_unsaved.Add(key);
        if (!Save())
        {
            Debug.LogWarning("The disk doesn't take the key of an account yet.");
        }
        return key;
    }

    private static void Open()
    {
        for (var window = 1; s_file is null && window <= MostWindows; window++)
        {
            s_file = TryOpen(Path.Combine(DataFolder.player.path, window == 1 ? "account.key" : $"account-{window}.key"));
        }
    }

    /// <summary>Null when another window has the file, or it can't be read: then it stays as it is, for whoever can mend it.</summary>
    private static FileStream? TryOpen(string path)
    {
        FileStream? file = null;
        try
        {
            file = new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            var text = new StreamReader(file).ReadToEnd();
            var lines = text.Split('\n');
            // In old files the first line has a secret.
            if (lines[0].Length == 0 || IsHex(lines[0], SecretLength))
            {
                ServerKey[] keys = [.. lines.Skip(1).Select(Read).OfType<ServerKey>()];
                s_keys.InsertRange(0, keys);
                // Whoever had to begin without the file gets their old accounts back at the next start.
                s_unsaved.RemoveAll(key => Array.Exists(keys, known => known.Server == key.Server));
                if (lines is [{ Length: SecretLength } shared])
                {
                    Share(shared);
                }
                return file;
            }
            Debug.LogWarning($"{path} is damaged. It stays there, and the next file takes its place.");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // The next one may do.
        }
        file?.Dispose();
        return null;
    }

    /// <summary>
    /// As all versions have written it. Players once told each server a secret, and it kept the hash: that has become their private key there. Behind
    /// it, and behind the first keys, stands what they had told before.
    /// </summary>
    private static ServerKey? Read(string line) => line.Split(' ') switch
    {
        [var key, var server, .. var rest, End] when IsHex(key, KeyLength) =>
            new(server, key, rest is [var store] && long.TryParse(store, NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : 0),
        [var secret, var server, .. { Length: <= 1 }] when IsHex(secret, SecretLength) => new(server, KeyOf(secret), 0),
        _ => null,
    };

    /// <summary>The oldest files have one secret for all servers, and don't say which.</summary>
    private static void Share(string secret)
    {
        foreach (var server in new[] { ServerAddress.Here, ServerAddress.Read(ServerAddress.Earlier), ServerAddress.Read(ServerAddress.Chosen) })
        {
            if (server is not null && Find(server) is null)
            {
                var key = new ServerKey(server, KeyOf(secret), 0);
                s_keys.Add(key);
                s_unsaved.Add(key);
            }
        }
    }

    private static string KeyOf(string secret) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(secret)));

    private static bool IsHex(string text, int length) => text.Length == length && text.All(char.IsAsciiHexDigit);

    private static bool TryWrite(FileStream file, string line)
    {
        try
        {
            RandomAccess.Write(file.SafeFileHandle, Encoding.ASCII.GetBytes(line), RandomAccess.GetLength(file.SafeFileHandle));
            RandomAccess.FlushToDisk(file.SafeFileHandle);
            return true;
        }
        catch (IOException)
        {
            return false;
        }
    }
}
