using Client.App;
using Client.Data;
using Client.Net;
using Client.Script;
using Client.Sdk;

namespace Client.Tests.Net;

/// <summary>The keys that identify the player on different servers.</summary>
public sealed class GuestKeysTests : OnlineTest
{
    private const string FirstAddress = "http://10.0.0.5:8110";
    private const string SecondAddress = "http://10.0.0.6:8110";

    private static string KeyFile => Path.Combine(DataFolder.player.path, "account.key");

    [Fact]
    public void ServersGetDifferentKeysUnlessPlayerKeepsOne()
    {
        var first = GetKey(FirstAddress);
        var mapProof = GuestKeys.Prove("a map's secret");
        var here = GetKey(ServerAddress.LocalName);
        Assert.NotEqual(here, first);
        Assert.NotEqual(mapProof.Split(' ')[0], GuestKeys.Prove("a map's secret").Split(' ')[0]);

        // The player has to decide whether this is one of the earlier servers with a new address.
        Assert.Null(GetKey(SecondAddress));
        Assert.Equal([FirstAddress], GuestKeys.GetEarlierAddresses());
        GuestKeys.CreateAccount();
        Assert.DoesNotContain(GetKey(SecondAddress), new[] { here, first });

        Assert.Null(GetKey("http://10.0.0.7:8110"));
        GuestKeys.UseAccountFrom(FirstAddress);
        // The file ends in the middle of a line, as after a crash.
        GuestKeys.Close();
        File.AppendAllText(KeyFile, $"\n{SignedChallenge.CreatePrivateKey()} http://10.0.0.7:8110");
        Assert.Equal(first, GetKey("http://10.0.0.7:8110"));
    }

    /// <summary>Two friends' servers swap their addresses, and a server moves from this computer to another, or the other way round.</summary>
    [Fact]
    public void AccountIsFoundAfterServerMoves()
    {
        // The ids of the servers' databases.
        const long mine = 1, first = 2, second = 3;
        var localAccount = GetKey(ServerAddress.LocalName, mine);
        var firstAccount = GetKey(FirstAddress, first);
        var secondAccount = GetKey(SecondAddress, second);

        AssertFoundAgain(firstAccount, SecondAddress, first, FirstAddress);
        AssertFoundAgain(secondAccount, FirstAddress, second, SecondAddress);
        Assert.Equal((firstAccount, secondAccount), (GetKey(FirstAddress, first), GetKey(SecondAddress, second)));
        AssertFoundAgain(localAccount, "http://10.0.0.7:8110", mine, ServerAddress.LocalName);
        AssertFoundAgain(firstAccount, ServerAddress.LocalName, first, SecondAddress);
        // A server with new data, and one that doesn't send its id.
        Assert.Equal((localAccount, firstAccount), (GetKey("http://10.0.0.7:8110", 4), GetKey(ServerAddress.LocalName)));

        static void AssertFoundAgain(string? account, string server, long databaseId, string earlier)
        {
            Assert.Null(GetKey(server, databaseId));
            Assert.Equal(earlier, GuestKeys.GetEarlierAddresses()[0]);
            GuestKeys.UseAccountFrom(earlier);
            GuestKeys.Close();
            Assert.Equal(account, GetKey(server, databaseId));
        }
    }

    /// <summary>Asked about an account that they created by mistake, players would give up their old one for it.</summary>
    [Fact]
    public void OnlyEarlierAccountIsOffered()
    {
        GetKey(FirstAddress, 1);
        Assert.Null(GetKey(SecondAddress, 1));
        GuestKeys.CreateAccount();
        Assert.True(GuestKeys.HasEarlierAccount);
        // The server moves back.
        GetKey(FirstAddress, 1);
        Assert.False(GuestKeys.HasEarlierAccount);

        GetKey(SecondAddress, 1);
        GuestKeys.UseAccountFrom(FirstAddress);
        Assert.Null(GetKey("http://10.0.0.7:8110", 1));
        Assert.Equal([SecondAddress], GuestKeys.GetEarlierAddresses());
        GuestKeys.UseAccountFrom(SecondAddress);
        Assert.False(GuestKeys.HasEarlierAccount);
    }

    /// <summary>Earlier versions of the game didn't store the server's id with an address, and another server uses the address now.</summary>
    [Fact]
    public void LegacyAccountIsFoundAfterAddressChange()
    {
        var account = GetKey(FirstAddress);
        GetKey(FirstAddress, 1);
        Assert.Null(GetKey(SecondAddress, 2));
        GuestKeys.UseAccountFrom(FirstAddress);
        Assert.Equal(account, GetKey(SecondAddress, 2));
    }

    /// <summary>The answer to a question about another server would hide the player's account on this one.</summary>
    [Fact]
    public void QuestionAboutAddressStaysUntilAnswerOrDisconnect()
    {
        var me = ReturnAfterServerMoved();
        Wait(static () => FindDialog() is not null, 1 / 60f);
        RunFor(1);
        var first = FindDialog();
        Game.input.Press(KeyCode.Escape);
        Game.RunFrames();
        Game.input.Release(KeyCode.Escape);
        Wait(() => FindDialog() is { } next && next != first, 1 / 60f);

        Server.Dispose();
        Wait(static () => FindDialog() is null, 1 / 60f);
        Server = StartServer();
        NetConfig.GateWayWWW_IP = Address;
        GatewayServer.ins!.CheckStatus();
        AnswerDialog("Yes");
        Wait(IsLoggedIn);
        Assert.Equal(me, StaticData.uuid);
    }

    /// <summary>"No" gives the player a new account, and no other question would ever lead back to their own.</summary>
    [Fact]
    public void QuestionAboutAddressComesAgainAtNextStart()
    {
        var me = ReturnAfterServerMoved();
        AnswerDialog("No");
        Wait(IsLoggedIn);
        Assert.NotEqual(me, StaticData.uuid);
        RunFor(1);
        Assert.Null(FindDialog());

        Restart();
        AnswerDialog("Yes");
        Wait(() => IsLoggedIn() && StaticData.uuid == me);

        Restart();
        Wait(IsLoggedIn);
        RunFor(1);
        Assert.Null(FindDialog());
        Assert.Equal(me, StaticData.uuid);
    }

    /// <summary>The connection was closed because the same account has logged in elsewhere.</summary>
    [Fact]
    public void LookingForFriendsReconnectsAfterLoginElsewhere()
    {
        GoOnline();
        LuaMgr.ins!.Eval("Events.fire('lobby', 'bye', { why = 'elsewhere' })");
        Wait(static () => !IsLoggedIn());
        Game.Run(5);
        Assert.False(RpcClient.ins.IsConnected());
        LuaMgr.ins!.Eval("Online.reconnect()");
        Wait(IsLoggedIn);
    }

    /// <summary>Each of these files contains the key of the same account on the embedded server.</summary>
    [Theory]
    [InlineData("0123456789abcdef0123456789abcdef")]
    [InlineData("ffffffffffffffffffffffffffffffff\n0123456789abcdef0123456789abcdef here")]
    [InlineData("ffffffffffffffffffffffffffffffff\n0123456789abcdef0123456789abcdef here ffffffffffffffffffffffffffffffff")]
    [InlineData("ffffffffffffffffffffffffffffffff\n3eb1bd439947eb762998e566ccc2e099c791118b2f40579cc4f7da2b5061b7f9 here ffffffffffffffffffffffffffffffff .")]
    public void OlderKeyFilesAreRead(string file)
    {
        File.WriteAllText(KeyFile, file);
        for (var start = 0; start < 2; start++)
        {
            GetKey(FirstAddress);
            Assert.Equal("3eb1bd439947eb762998e566ccc2e099c791118b2f40579cc4f7da2b5061b7f9", GetKey(ServerAddress.LocalName));
            GuestKeys.Close();
        }
    }

    [Fact]
    public void DamagedKeyFileIsKept()
    {
        File.WriteAllText(KeyFile, "\0\0\0");
        var key = GetKey(ServerAddress.LocalName);
        GuestKeys.Close();
        Assert.Equal(key, GetKey(ServerAddress.LocalName));
        Assert.Equal("\0\0\0", File.ReadAllText(KeyFile));
    }

    [Fact]
    public void UnsavedKeysAreWrittenLater()
    {
        // Folders with the names of the key files make them unwritable.
        var files = Enumerable.Range(1, 16).Select(static instance => instance == 1 ? KeyFile : KeyFile.Replace(".key", $"-{instance}.key")).ToArray();
        Array.ForEach(files, static file => Directory.CreateDirectory(file));
        var key = GetKey(ServerAddress.LocalName);
        Assert.Equal(key, GetKey(ServerAddress.LocalName));
        Array.ForEach(files, Directory.Delete);
        Game.Run(2);
        GuestKeys.Close();
        Assert.Equal(key, GetKey(ServerAddress.LocalName));
    }

    [Theory]
    [InlineData(" 10.0.0.5/ ", FirstAddress)]
    [InlineData("10.0.0.5:80", "http://10.0.0.5")]
    [InlineData("https://Play.example.org/hub", "https://play.example.org")]
    // The key file and HTTP headers only allow ASCII.
    [InlineData("bücher.example", "http://xn--bcher-kva.example:8110")]
    [InlineData("ftp://10.0.0.5", null)]
    [InlineData("none", null)]
    public void ServerAddressesAreNormalized(string written, string? address) => Assert.Equal(address, ServerAddress.Parse(written));

    private static GameObject? FindDialog() => GameObject.Find("UIPanelDialog");

    /// <summary>Goes online, then again as if the server had another address before. Returns the player's id.</summary>
    private string? ReturnAfterServerMoved()
    {
        GoOnline();
        var me = StaticData.uuid;
        GuestKeys.Close();
        File.WriteAllText(KeyFile, File.ReadAllText(KeyFile).Replace(" here ", $" {FirstAddress} "));
        RpcClient.ins.Disconnect(force: true);
        Game.Load("GameLogin");
        return me;
    }

    private void AnswerDialog(string button)
    {
        Wait(static () => FindDialog() is not null, 1 / 60f);
        RunFor(1);
        FindDialog()!.transform.Find($"Window/Buttons/{button}")!.GetComponent<EngineApi.UI.Button>()!.onClick!.Invoke();
    }

    /// <summary>Starts the game again, up to the town.</summary>
    private void Restart()
    {
        GuestKeys.Close();
        RestartHandler.RestartForHotUpdate();
        Wait(static () => SceneManager.activeScene.name == "HotUpdate" && !RestartHandler.ins!.restarting, 1 / 60f);
        Game.Load("GameLogin");
    }

    private static string? GetKey(string server, long databaseId = 0)
    {
        ServerAddress.Chosen = server == ServerAddress.LocalName ? "" : server;
        ServerAddress.FindOrStartLocalServer = static () => Task.FromResult("http://127.0.0.1:8110");
        var search = ServerAddress.FindServer();
        while (search.MoveNext())
        {
            Assert.True(SpinWait.SpinUntil(() => search.Current is CustomYieldInstruction { keepWaiting: false }, 10_000));
        }
        ServerAddress.OnConnecting();
        // The id of a server's database comes with its challenge.
        GuestKeys.SignChallenge(challenge: "", databaseId);
        return GuestKeys.GetOrCreate()?.Private;
    }
}
