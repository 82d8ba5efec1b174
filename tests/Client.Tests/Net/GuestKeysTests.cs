using Client.Net;
using Client.Script;
using Client.Sdk;

namespace Client.Tests.Net;

/// <summary>The keys by which different servers know the player.</summary>
public sealed class GuestKeysTests : OnlineTest
{
    private const string Home = "http://10.0.0.5:8110";
    private const string Moved = "http://10.0.0.6:8110";

    private static string KeyFile => Path.Combine(DataFolder.player.path, "account.key");

    [Fact]
    public void EachNamedServerGetsItsOwnAndTheOneThatMovedKeepsIts()
    {
        var first = KeyAt(Home);
        var map = GuestKeys.Prove("a map's secret");
        var here = KeyAt(ServerAddress.LocalName);
        Assert.NotEqual(here, first);
        Assert.NotEqual(map.Split(' ')[0], GuestKeys.Prove("a map's secret").Split(' ')[0]);

        Assert.Null(KeyAt(Moved));
        Assert.Equal([Home], GuestKeys.Earlier());
        GuestKeys.BeginAnew();
        Assert.DoesNotContain(KeyAt(Moved), new[] { here, first });

        Assert.Null(KeyAt("http://10.0.0.7:8110"));
        GuestKeys.KeepFrom(Home);
        // The file ends in the middle of a line, as after a crash.
        GuestKeys.Release();
        File.AppendAllText(KeyFile, $"\n{LoginToken.CreatePrivateKey()} http://10.0.0.7:8110");
        Assert.Equal(first, KeyAt("http://10.0.0.7:8110"));
    }

    /// <summary>Two friends' servers swap their addresses, and a server moves from this machine to another, or the other way round.</summary>
    [Fact]
    public void AnAccountIsFoundAgainWhereverItsServerIsNow()
    {
        const long mine = 1, first = 2, second = 3;
        var own = KeyAt(ServerAddress.LocalName, mine);
        var atHome = KeyAt(Home, first);
        var atOther = KeyAt(Moved, second);

        FindsAgain(atHome, Moved, first, Home);
        FindsAgain(atOther, Home, second, Moved);
        Assert.Equal((atHome, atOther), (KeyAt(Home, first), KeyAt(Moved, second)));
        FindsAgain(own, "http://10.0.0.7:8110", mine, ServerAddress.LocalName);
        FindsAgain(atHome, ServerAddress.LocalName, first, Moved);
        // A server with new data, and one that doesn't send its id.
        Assert.Equal((own, atHome), (KeyAt("http://10.0.0.7:8110", 4), KeyAt(ServerAddress.LocalName)));

        static void FindsAgain(string? account, string server, long store, string earlier)
        {
            Assert.Null(KeyAt(server, store));
            Assert.Equal(earlier, GuestKeys.Earlier()[0]);
            GuestKeys.KeepFrom(earlier);
            GuestKeys.Release();
            Assert.Equal(account, KeyAt(server, store));
        }
    }

    /// <summary>Earlier games didn't store which server's accounts belong to an address, and another server has it now.</summary>
    [Fact]
    public void AnAccountOfAnEarlierGameIsFoundAgainAfterAnotherServerHasTakenTheAddress()
    {
        var account = KeyAt(Home);
        KeyAt(Home, 1);
        Assert.Null(KeyAt(Moved, 2));
        GuestKeys.KeepFrom(Home);
        Assert.Equal(account, KeyAt(Moved, 2));
    }

    /// <summary>The same account has come online on the player's other computer.</summary>
    [Fact]
    public void WhoeverComesBackToAComputerAndLooksForFriendsIsOnlineThereAgain()
    {
        GoOnline();
        LuaMgr.ins!.Eval("Events.fire('lobby', 'bye', { why = 'elsewhere' })");
        Wait(static () => !IsLoggedIn());
        Host.Run(5);
        Assert.False(RpcClient.ins.IsConnected());
        LuaMgr.ins!.Eval("Online.look()");
        Wait(IsLoggedIn);
    }

    /// <summary>Each of them knows this account on the server here.</summary>
    [Theory]
    [InlineData("0123456789abcdef0123456789abcdef")]
    [InlineData("ffffffffffffffffffffffffffffffff\n0123456789abcdef0123456789abcdef here")]
    [InlineData("ffffffffffffffffffffffffffffffff\n0123456789abcdef0123456789abcdef here ffffffffffffffffffffffffffffffff")]
    [InlineData("ffffffffffffffffffffffffffffffff\n3eb1bd439947eb762998e566ccc2e099c791118b2f40579cc4f7da2b5061b7f9 here ffffffffffffffffffffffffffffffff .")]
    public void AccountsOfOlderGamesStay(string file)
    {
        File.WriteAllText(KeyFile, file);
        for (var start = 0; start < 2; start++)
        {
            KeyAt(Home);
            Assert.Equal("3eb1bd439947eb762998e566ccc2e099c791118b2f40579cc4f7da2b5061b7f9", KeyAt(ServerAddress.LocalName));
            GuestKeys.Release();
        }
    }

    [Fact]
    public void AFileThatNobodyCanReadStaysAndTheNextOneIsTaken()
    {
        File.WriteAllText(KeyFile, "\0\0\0");
        var key = KeyAt(ServerAddress.LocalName);
        GuestKeys.Release();
        Assert.Equal(key, KeyAt(ServerAddress.LocalName));
        Assert.Equal("\0\0\0", File.ReadAllText(KeyFile));
    }

    [Fact]
    public void AKeyThatTheDiskDidNotTakeIsWrittenOnceItDoes()
    {
        // Folders block the names of the files.
        var files = Enumerable.Range(1, 16).Select(static window => window == 1 ? KeyFile : KeyFile.Replace(".key", $"-{window}.key")).ToArray();
        Array.ForEach(files, static file => Directory.CreateDirectory(file));
        var key = KeyAt(ServerAddress.LocalName);
        Assert.Equal(key, KeyAt(ServerAddress.LocalName));
        Array.ForEach(files, Directory.Delete);
        Host.Run(2);
        GuestKeys.Release();
        Assert.Equal(key, KeyAt(ServerAddress.LocalName));
    }

    [Theory]
    [InlineData(" 10.0.0.5/ ", Home)]
    [InlineData("10.0.0.5:80", "http://10.0.0.5")]
    [InlineData("https://Play.example.org/hub", "https://play.example.org")]
    // The file of keys and HTTP headers only allow ASCII.
    [InlineData("bücher.example", "http://xn--bcher-kva.example:8110")]
    [InlineData("ftp://10.0.0.5", null)]
    [InlineData("none", null)]
    public void AServerIsKnownByItsPlainAddress(string written, string? address) => Assert.Equal(address, ServerAddress.Read(written));

    private static string? KeyAt(string server, long store = 0)
    {
        ServerAddress.Chosen = server == ServerAddress.LocalName ? "" : server;
        ServerAddress.EmbeddedServer = static () => Task.FromResult("http://127.0.0.1:8110");
        var search = ServerAddress.FindServer();
        while (search.MoveNext())
        {
            Assert.True(SpinWait.SpinUntil(() => search.Current is CustomYieldInstruction { keepWaiting: false }, 10_000));
        }
        ServerAddress.OnConnecting();
        GuestKeys.Answer("", store);
        return GuestKeys.Get()?.Private;
    }
}
