/*
 * Tests what the server keeps in its SQLite database: migration, damage, crashes, locks, and the
 * rights to maps and accounts. Tests about files start a server on a temporary folder and stop it
 * again, then read or change server.db directly with Run or as bytes. Others use the stores
 * without a server, on a Database that gets no folder. Each test has its own folder, since xUnit
 * creates a new instance of the class per test.
 */
using System.Net;
using System.Security.Cryptography;
using Microsoft.Data.Sqlite;

namespace Server.Tests;

public sealed class StoreTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("store-").FullName;

    public void Dispose() => Directory.Delete(_folder, true);

    /// <summary>
    /// Databases of earlier versions, as players still have them. None of these files is ever changed or removed. "7-once-2" has the tables of version 7,
    /// but the version number 2, which these tables had at first.
    /// </summary>
    [Theory]
    [InlineData("3")]
    [InlineData("4")]
    [InlineData("5")]
    [InlineData("6")]
    [InlineData("7")]
    [InlineData("7-once-2")]
    public void DatabasesOfAllVersionsAreMigrated(string version)
    {
        // Lists all columns as "table.column" in sorted order, so that two databases can be
        // compared as one text. Types and constraints are not part of it.
        const string SchemaQuery =
            "SELECT group_concat(word) FROM (SELECT m.name || '.' || c.name AS word FROM sqlite_master m, pragma_table_xinfo(m.name) c ORDER BY word)";
        // Run creates server.db, as the folder is still empty; the script then fills it with old
        // tables and data. The server's start has to migrate them.
        Run(File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "Data", version + ".sql")));
        StartAndStop();
        Assert.Equal(new KnownPlayer(1000001, "Ann", 1, 1, ""), Assert.Single(ServerAdministration.ListPlayers(_folder)));
        using var database = new Database(_folder);
        using var fresh = new Database(null);
        Assert.Equal(fresh.QueryText(SchemaQuery), database.QueryText(SchemaQuery));
        var maps = new Maps(database, new ServerQuotas(TimeProvider.System), TimeProvider.System);
        var document = maps.GetDocument(100001)!;
        Assert.Contains("Hill", document);
        Assert.Equal([MapIds.GetRevisionId(100001, document)], maps.Pick(LevelKind.Normal, areOfficial: false, 9));
        Assert.Contains("Dale", maps.GetBackupDocument("c0ffee"));
        // Old databases contain a hash of Ann's secret; this hash is her private key now. Newer databases contain the public key.
        var key = SignedChallenge.GetPublicKey(SHA256.HashData("0123456789abcdef0123456789abcdef"u8));
        Assert.Equal(1000001, new AccountStore(database, TextFilter.WithoutWordList).FindAccount(key));
    }

    [Fact]
    public void NewerDatabaseIsNotChanged()
    {
        StartAndStop();
        Run("PRAGMA user_version = 99");
        // The start must fail before it writes: afterwards the version is still 99, not the
        // server's own.
        Assert.Throws<NewerDataException>(StartAndStop);
        Assert.Equal(99L, Run("PRAGMA user_version"));
    }

    [Fact]
    public void DamagedDatabaseIsReportedAndKept()
    {
        StartAndStop();
        var file = Path.Combine(_folder, "server.db");
        var whole = File.ReadAllBytes(file);
        // The first damage hits the 100 bytes of SQLite's file header. The second leaves the
        // header intact and overwrites 16,384 bytes from offset 12,288 on, which a check of the
        // header alone would miss. Each case starts from a new copy of the undamaged file.
        foreach (var damage in new Action<byte[]>[]
        {
            static bytes => bytes.AsSpan(0, 100).Fill(7),
            static bytes => bytes.AsSpan(4096 * 3, 4096 * 4).Fill(7),
        })
        {
            var bytes = whole.ToArray();
            damage(bytes);
            File.WriteAllBytes(file, bytes);
            Assert.Contains(file, Assert.Throws<ServerDataException>(StartAndStop).Message);
            // The damaged file must stay as it is, byte for byte, so that its owner can still try
            // to rescue the data.
            Assert.Equal(bytes, File.ReadAllBytes(file));
        }
    }

    [Fact]
    public void JournalRepairsItsDatabaseButNotRestoredBackup()
    {
        StartAndStop();
        Run("INSERT INTO players(uuid, key, profile) VALUES(1000001, 'a', '{\"name\":\"Ann\"}')");
        var file = Path.Combine(_folder, "server.db");
        // This copy plays the restored backup. It is taken before Ann becomes Bea, so the journal
        // written later doesn't belong to it.
        var old = File.ReadAllBytes(file);
        byte[] crashed, journal;
        Run("UPDATE players SET profile = '{\"name\":\"Bea\"}'");
        using (var database = new Database(_folder))
        {
            // Without waiting for the disk the journal is valid from the first moment.
            database.Run("PRAGMA synchronous = OFF");
            (crashed, journal) = database.InTransaction(() =>
            {
                database.Run("UPDATE players SET profile = '{\"name\":\"Cid\"}'; PRAGMA user_version = 77; CREATE TABLE more(a)");
                return (File.ReadAllBytes(file), File.ReadAllBytes(file + "-journal"));
            });
        }
        // By now the transaction is committed, so this copy contains Cid, version 77 and the
        // additional table.
        var changed = File.ReadAllBytes(file);
        // The same journal is put beside each copy. It must bring the two later ones back to Bea,
        // the state before the transaction, but must not touch the older one, which would
        // otherwise get pages from a different state.
        foreach (var (content, name) in new[] { (old, "Ann"), (crashed, "Bea"), (changed, "Bea") })
        {
            File.WriteAllBytes(file, content);
            File.WriteAllBytes(file + "-journal", journal);
            StartAndStop();
            Assert.Equal(name, Assert.Single(ServerAdministration.ListPlayers(_folder)).Name);
        }
    }

    [Fact]
    public void OnlyKnownPlayersLogInToReadOnlyDatabase()
    {
        using var database = new Database(null);
        var accounts = new AccountStore(database, TextFilter.WithoutWordList);
        Player Login(byte key, string from) => accounts.Login([key], IPAddress.Parse(from), static () => new());
        var known = Login(1, "10.0.0.1").Uuid;
        // From here on SQLite refuses every write on this connection. A known key must still find
        // its account, even from a new address, while a new key needs a new row and fails.
        database.Run("PRAGMA query_only = ON");
        Assert.Equal(known, Login(1, "10.0.0.2").Uuid);
        Assert.Throws<SqliteException>(() => Login(2, "10.0.0.2"));
    }

    /// <summary>On a slow disk a write takes seconds, and all matches would stand still.</summary>
    [Fact]
    public async Task RoomsDontWaitForDatabaseWrites()
    {
        using var database = new Database(null);
        var (accounts, maps) =
            (new AccountStore(database, TextFilter.WithoutWordList), new Maps(database, new ServerQuotas(TimeProvider.System), TimeProvider.System));
        var player = accounts.Login([1], IPAddress.Loopback, static () => new Profile { Name = "Ann" }).Uuid;
        var map = maps.Reserve(new(IPAddress.Loopback, player))!.Value;
        Assert.True(maps.Publish(map, player, "Hill", "", ugc: true, official: false, "{}"));
        using ManualResetEventSlim hasBegun = new(), mayEnd = new();
        // Holds a write transaction open in another thread until the reads below are done. If they
        // waited for it, it would end after 20 seconds with false, and the check of its result
        // would fail.
        var writer = Task.Run(() => database.InTransaction(() =>
        {
            hasBegun.Set();
            return mayEnd.Wait(TimeSpan.FromSeconds(20));
        }));
        // Without this wait, the reads could be finished before the transaction has begun, and
        // would prove nothing.
        hasBegun.Wait();
        var revision = MapIds.GetRevisionId(map, "{}");
        Assert.Equal((true, revision, "Ann"), (maps.Exists(map), maps.GetCurrentRevisionId(map, LevelKind.Normal), accounts.GetCached(player)?.Profile.Name));
        Assert.Equal([revision], maps.Pick(LevelKind.Normal, areOfficial: false, 9));
        Assert.Empty(maps.Pick(LevelKind.Race, areOfficial: false, 9));
        mayEnd.Set();
        Assert.True(await writer);
        // Removing the map has to write, so it comes after the end of the transaction.
        Assert.True(maps.Remove(map, player));
        Assert.False(maps.Exists(map));
    }

    /// <summary>The gateway regularly checks for due matches and idle connections. Each waiting check would block a thread that the rooms need.</summary>
    [Fact]
    public async Task OnlyOneGatewayCheckWaitsForSlowRequest()
    {
        var clock = new ManualClock();
        using var server = Open(clock);
        using var client = new GatewayClient(new(IPAddress.Loopback, server.Options.GatewayPort));
        // A second connection to the same file. Its transaction keeps the server from writing,
        // which makes Ann's login a slow request.
        using var lockingDatabase = new Database(_folder);
        var (login, checks) = (Task.CompletedTask, new List<Task>());
        Assert.True(lockingDatabase.InTransaction(() =>
        {
            login = Task.Run(() => client.Login("Ann"));
            // It is unknown when the login reaches the lock. So checks are started one after
            // another until one doesn't finish within 100 ms; that one is now waiting for the
            // login.
            do
            {
                checks.Add(Task.Run(clock.FireTimers));
            }
            while (checks[^1].Wait(100));
            // While one check waits, three more must return at once instead of queuing behind it.
            // If they waited too, four would be unfinished and the condition would fail after ten
            // seconds.
            checks.AddRange(Enumerable.Range(0, 3).Select(_ => Task.Run(clock.FireTimers)));
            return SpinWait.SpinUntil(() => checks.Count(static check => !check.IsCompleted) <= 1, TimeSpan.FromSeconds(10));
        }));
        // Only after the transaction has ended can the login and the waiting check finish.
        // Awaiting them also reports their errors.
        await Task.WhenAll([login, .. checks]);
    }

    [Fact]
    public void RemovingPlayerRemovesOnlyTheirMaps()
    {
        // Creates the tables that the direct SQL below needs.
        StartAndStop();
        Run("""
            INSERT INTO players(uuid, key, profile) VALUES(1000001, 'a', '{"name":"Bad"}'), (1000002, 'b', '{"name":"Good"}');
            INSERT INTO maps(id, creator, name, brief, ugc, official, is_race, time, document)
                VALUES(100007, 1000001, 'Mud', '', 0, 0, 0, 5, '{}'), (100008, 1000002, 'Hill', '', 0, 0, 0, 5, '{}');
            """);
        Assert.True(ServerAdministration.RemovePlayer(_folder, 1000001));
        // The second call finds no such player any more and has to say so.
        Assert.False(ServerAdministration.RemovePlayer(_folder, 1000001));
        Assert.Equal(new KnownPlayer(1000002, "Good", 1, 0, ""), Assert.Single(ServerAdministration.ListPlayers(_folder)));
        // A map left behind would show up here as a second name, separated by a comma.
        Assert.Equal("Hill", Run("SELECT group_concat(name) FROM maps"));
    }

    [Fact]
    public void MapKeyAllowsUpdateAndRemoval()
    {
        using var database = new Database(null);
        var maps = new Maps(database, new ServerQuotas(TimeProvider.System), TimeProvider.System);
        // Several running games on one computer have different accounts, but share their maps.
        var (owner, secondGame) = (new Requester(IPAddress.Loopback, 7), new Requester(IPAddress.Loopback, 8));
        var number = 0;
        // Goes on until the owner is refused another map. The calls below thus also show that a
        // known key still gives its map when no new one is allowed.
        while (maps.Reserve(owner, $"key{number}") is { } id)
        {
            Assert.True(maps.Publish(id, 7, "Hill", "", ugc: true, official: false, "{}"));
            number++;
        }
        var first = maps.GetIds(7)[0];
        foreach (var requester in new[] { owner, secondGame })
        {
            Assert.Equal(first, maps.Reserve(requester, "key0"));
            Assert.True(maps.Publish(first, requester.Uuid, "Dale", "", ugc: true, official: false, $$"""{"by":{{requester.Uuid}}}"""));
            Assert.Equal($$"""{"by":{{requester.Uuid}}}""", maps.GetDocument(first));
        }
        // The last upload came from account 8, so the map has moved to it from account 7.
        Assert.Equal([first], maps.GetIds(8));
        // The key depends on the server's address. After the address has changed, the server doesn't know the map's new key yet.
        Assert.False(maps.Claim(first, 7, "moved"));
        Assert.True(maps.Claim(first, 8, "moved"));
        Assert.Equal(first, maps.Reserve(secondGame, "moved"));
        // The account that published the map may go back to an earlier version of the game, which only knows the first key.
        Assert.Equal(first, maps.Reserve(secondGame, "key0"));
        // The same address is not enough: account 9 neither published this map nor claimed a key
        // for it.
        Assert.NotEqual(first, maps.Reserve(new Requester(IPAddress.Loopback, 9), "key0"));
        Assert.True(maps.Claim(first, 8, "key0"));
        // Claiming the first key again doesn't make the later one invalid.
        Assert.Equal(first, maps.Reserve(secondGame, "moved"));
        // An empty key must not match any map, and a foreign account can't remove one by its key.
        Assert.False(maps.Remove("", 8));
        Assert.False(maps.Remove("key0", 9));
        Assert.True(maps.Remove("key0", 8));
        Assert.Null(maps.GetDocument(first));
        Assert.NotNull(maps.Reserve(owner, "key0"));
    }

    /// <summary>
    /// A start creates or migrates the database, and Dispose closes it, so the tests can then work
    /// on the file themselves.
    /// </summary>
    private void StartAndStop() => Open(TimeProvider.System).Dispose();

    private GameServer Open(TimeProvider clock) => GameServer.Start(new ServerOptions
    {
        WebPort = 0, BattlePort = 0, GatewayPort = 0, ChatPort = 0, PluginPort = 0, PluginLogPort = 0, DataFolder = _folder, Clock = clock,
    });

    private object? Run(string sql)
    {
        // Without pooling, disposing the connection really closes the file. A pooled connection
        // would stay open while tests replace the file or delete the folder.
        using var database = new SqliteConnection($"Data Source={Path.Combine(_folder, "server.db")};Pooling=False");
        database.Open();
        using var command = database.CreateCommand();
        command.CommandText = sql;
        // Gives the first column of the first row. SQLite's integers arrive as long, which is why
        // tests compare with 99L.
        return command.ExecuteScalar();
    }
}
