using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Client.Net;

namespace Client.Sdk;

/// <summary>The key that identifies the player on a server.</summary>
/// <param name="Server">Its name, as in <see cref="ServerAddress.ContactedName"/>.</param>
/// <param name="Private">Never leaves this computer.</param>
/// <param name="DatabaseId">The id of the server's database; 0 if the server hasn't sent it.</param>
internal sealed record AccountKey(string Server, string Private, long DatabaseId);

/// <summary>
/// The keys of the player's guest accounts, a different one for each server that they have entered, so that no server can identify them on
/// others. If the game runs several times at once, each instance is a different player with its own keys.
/// </summary>
public static class GuestKeys
{
    private const int KeyLength = 64;
    private const int SecretLength = 32;
    private const int MaxCandidates = 3;
    private const int MaxKeyFiles = 16;

    /// <summary>Ends each line, so that an incomplete one is ignored.</summary>
    private const string LineEnd = ".";

    private static readonly List<AccountKey> s_keys = [];

    /// <summary>Keys that couldn't be written to the disk yet.</summary>
    private static readonly List<AccountKey> s_unsaved = [];

    /// <summary>
    /// The key file, kept open while the program runs, so that no other instance uses it. Keys are only appended, each after a line break, so
    /// that a crash never destroys an account.
    /// </summary>
    private static FileStream? s_file;

    /// <summary>The gateway's challenge on this connection, and the id of its database.</summary>
    private static string s_challenge = "";
    private static long s_databaseId;

    /// <summary>Whether the player had an account on the connected server before the one in use, and perhaps hasn't recognized it by its address.</summary>
    public static bool HasEarlierAccount => IsDatabaseKnown && Candidates.Any();

    /// <summary>Earlier addresses that the connected server may have had, the latest first.</summary>
    public static string[] GetEarlierAddresses() => [.. Candidates.Select(static key => key.Server)];

    /// <summary>Uses the player's account from one of the <see cref="GetEarlierAddresses"/> on the connected server.</summary>
    public static void UseAccountFrom(string earlier) => Add(Candidates.First(key => key.Server == earlier).Private);

    /// <summary>Creates a new account on the connected server.</summary>
    public static void CreateAccount() => Add(SignedChallenge.CreatePrivateKey());

    /// <summary>
    /// Answers the gateway's challenge. Null if the player has to decide whether this is a known server with a new address.
    /// </summary>
    /// <param name="databaseId">The id of the gateway's database; servers of earlier versions don't send it.</param>
    public static string? SignChallenge(string challenge, long databaseId = 0)
    {
        (s_challenge, s_databaseId) = (challenge, databaseId);
        return GetOrCreate() is { } key ? SignedChallenge.Write(key.Private, challenge, ServerAddress.Route,
            ServerAddress.ContactedName == ServerAddress.LocalName ? Server.LocalKey.Read(ServerAddress.LocalServerFolder) : null) : null;
    }

    /// <summary>Whether the server runs an older version, which expects a map's key to be the same on all servers.</summary>
    public static bool IsOldServer { get; set; }

    /// <summary>
    /// Proves to the server that the player has a secret, like that of a map, by a key derived from it. As with accounts, each server gets a different
    /// one: otherwise a server's owner could pass the proof on to another server.
    /// </summary>
    public static string Prove(string secret) =>
        SignedChallenge.Write(IsOldServer ? secret : DeriveKey($"{secret} {ServerAddress.ContactedName}"), s_challenge, ServerAddress.Route);

    /// <summary>Writes new keys to the disk; false if that fails. Callers retry until it succeeds, since an account is lost with its key.</summary>
    internal static bool Save()
    {
        if (s_unsaved.Count > 0)
        {
            OpenFile();
        }
        while (s_unsaved is [var key, ..])
        {
            if (s_file is null || !TryWrite(s_file, $"\n{key.Private} {key.Server} {(key.DatabaseId == 0 ? "" : $"{key.DatabaseId} ")}{LineEnd}"))
            {
                return false;
            }
            s_unsaved.RemoveAt(0);
        }
        return true;
    }

    /// <summary>The key for the connected server; null if the player has to decide whether this is a known server with a new address.</summary>
    internal static AccountKey? GetOrCreate()
    {
        OpenFile();
        var existing = Find(ServerAddress.ContactedName);
        // Servers may swap addresses, and their databases may move to this computer or away from it. Keys of earlier versions don't name their database.
        if (existing is not null && (existing.DatabaseId == 0 || existing.DatabaseId == s_databaseId || !IsDatabaseKnown))
        {
            return s_databaseId == 0 || existing.DatabaseId == s_databaseId ? existing : Add(existing.Private);
        }
        return ServerAddress.ContactedName == ServerAddress.LocalName && !IsDatabaseKnown || GetEarlierAddresses().Length == 0
            ? Add(SignedChallenge.CreatePrivateKey()) : null;
    }

    /// <summary>Closes the file and forgets what was read from it, as when the game ends. For tests.</summary>
    internal static void Close()
    {
        s_file?.Dispose();
        s_file = null;
        s_keys.Clear();
        s_unsaved.Clear();
        s_databaseId = 0;
        IsOldServer = false;
    }

    /// <summary>Whether the player has an account in the server's database, at whatever address.</summary>
    private static bool IsDatabaseKnown => s_databaseId != 0 && s_keys.Exists(static key => key.DatabaseId == s_databaseId);

    /// <summary>
    /// Keys of accounts that the player may have on the connected server, the latest first, and only those from before the account in use: a later one was
    /// created by mistake. A key without a database id stays a candidate even after a server at its address has sent an id, since that may have been another
    /// server.
    /// </summary>
    private static IEnumerable<AccountKey> Candidates
    {
        get
        {
            var current = FindExact(ServerAddress.ContactedName)?.Private;
            return s_keys.TakeWhile(key => key.Private != current)
                .Where(static key => IsDatabaseKnown ? key.DatabaseId == s_databaseId : key.Server != ServerAddress.LocalName
                    && (s_databaseId == 0 || key.DatabaseId == 0))
                .Reverse().DistinctBy(static key => key.Server).DistinctBy(static key => key.Private).Take(MaxCandidates);
        }
    }

    private static AccountKey? Find(string server) => FindExact(server) ?? s_keys.FindLast(key => key.Server == server);

    private static AccountKey? FindExact(string server) => s_keys.FindLast(key => key.Server == server && key.DatabaseId == s_databaseId);

    private static AccountKey Add(string privateKey)
    {
        var key = new AccountKey(ServerAddress.ContactedName, privateKey, s_databaseId);
        s_keys.Add(key);
        s_unsaved.Add(key);
        if (!Save())
        {
            Debug.LogWarning("Can't save an account's key yet; it will be tried again.");
        }
        return key;
    }

    private static void OpenFile()
    {
        for (var instance = 1; s_file is null && instance <= MaxKeyFiles; instance++)
        {
            s_file = TryOpen(Path.Combine(DataFolder.player.path, instance == 1 ? "account.key" : $"account-{instance}.key"));
        }
    }

    /// <summary>Null if another instance uses the file, or it is unreadable or damaged. A damaged file isn't changed, so that it can be repaired.</summary>
    private static FileStream? TryOpen(string path)
    {
        FileStream? file = null;
        try
        {
            file = new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            var text = new StreamReader(file).ReadToEnd();
            var lines = text.Split('\n');
            // The first line of old files contains a secret.
            if (lines[0].Length == 0 || IsHex(lines[0], SecretLength))
            {
                AccountKey[] keys = [.. lines.Skip(1).Select(ParseKey).OfType<AccountKey>()];
                s_keys.InsertRange(0, keys);
                // An account created before this file could be opened is dropped if the file already has one for the same server.
                // The player gets the file's account at the next start.
                s_unsaved.RemoveAll(key => Array.Exists(keys, existing => existing.Server == key.Server));
                if (lines is [{ Length: SecretLength } sharedSecret])
                {
                    AddLegacyKeys(sharedSecret);
                }
                return file;
            }
            Debug.LogWarning($"{path} is damaged. It is kept, and the next key file is used.");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // The next file may work.
        }
        file?.Dispose();
        return null;
    }

    /// <summary>
    /// Reads the formats of all versions. Early versions sent each server a secret, of which it stored the hash; that hash is now the private key. Some
    /// old lines end in another field, which is ignored.
    /// </summary>
    private static AccountKey? ParseKey(string line) => line.Split(' ') switch
    {
        [var key, var server, .. var rest, LineEnd] when IsHex(key, KeyLength) =>
            new(server, key, rest is [var databaseId] && long.TryParse(databaseId, NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number
                : 0),
        [var secret, var server, .. { Length: <= 1 }] when IsHex(secret, SecretLength) => new(server, DeriveKey(secret), 0),
        _ => null,
    };

    /// <summary>The oldest files have one secret for all servers, and don't list the servers.</summary>
    private static void AddLegacyKeys(string secret)
    {
        foreach (var server in new[] { ServerAddress.LocalName, ServerAddress.Parse(ServerAddress.Previous), ServerAddress.Parse(ServerAddress.Chosen) })
        {
            if (server is not null && Find(server) is null)
            {
                var key = new AccountKey(server, DeriveKey(secret), 0);
                s_keys.Add(key);
                s_unsaved.Add(key);
            }
        }
    }

    private static string DeriveKey(string secret) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(secret)));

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
