using Client.Data;
using Client.Net;
using Client.Sdk;

namespace Client.Tests.Net;

/// <summary>Which server knows the player by which key.</summary>
public sealed class GuestKeysTests : OnlineTest
{
    private const string Shared = "0123456789abcdef0123456789abcdef";
    private const string Own = "bbbbbbbbbbbbbbbbbbbbbbbbbbbbbbbb";
    private const string Home = "http://10.0.0.5:8110";
    private const string Moved = "http://10.0.0.6:8110";

    private static string KeyFile => Path.Combine(DataFolder.player.path, "account.key");

    [Theory]
    // One for all servers, one for each, and one for each that the server hasn't heard of yet.
    [InlineData("", Shared, true)]
    [InlineData($"\n{Shared} here", Shared, false)]
    [InlineData($"\n{Own} here {Shared}", Shared, true)]
    [InlineData($"\n{Own} here {Shared}", Own, true)]
    public void AnAccountFromWhenSecretsTravelledStays(string lines, string known, bool mayBeKnownAnywhere)
    {
        GoOnline();
        var me = StaticData.uuid;
        RpcClient.ins.Disconnect(true);
        Restart(Shared + lines);
        SetKey(System.Security.Cryptography.SHA256.HashData(System.Text.Encoding.ASCII.GetBytes(known)));
        for (var start = 0; start < 2; start++)
        {
            GuestKeys.Release();
            GoOnline();
            Assert.Equal(me, StaticData.uuid);
            Assert.Equal(mayBeKnownAnywhere, GuestKeys.Earlier().Contains(""));
            RpcClient.ins.Disconnect(true);
        }
        GuestKeys.Release();
        Assert.StartsWith(Shared + lines, File.ReadAllText(KeyFile));
    }

    [Fact]
    public void EachNamedServerGetsItsOwnAndTheOneThatMovedKeepsIts()
    {
        Restart("");
        var here = KeyAt(ServerAddress.Here);
        var first = KeyAt(Home);
        Assert.NotEqual(here, first);

        Assert.Null(KeyAt(Moved));
        Assert.Equal([Home], GuestKeys.Earlier());
        GuestKeys.BeginAnew();
        Assert.DoesNotContain(KeyAt(Moved), new[] { here, first });

        Assert.Null(KeyAt("http://10.0.0.7:8110"));
        GuestKeys.KeepFrom(Home);
        // A sudden end in the middle of the next line.
        GuestKeys.Release();
        File.AppendAllText(KeyFile, $"\n{LoginToken.NewKey()} http://10.0.0.7:8110");
        Assert.Equal(first, KeyAt("http://10.0.0.7:8110"));
    }

    /// <summary>The server forgets the old secret at the first login, whichever address that goes to.</summary>
    [Fact]
    public void AServerThatMovedWhileSecretsTravelledKnowsOneKeyUnderBothAddresses()
    {
        Restart($"{Shared}\n{Own} {Home}\n{Own} {Moved}\n{new string('c', 32)} http://10.0.0.7:8110");
        Assert.Equal(KeyAt(Home), KeyAt(Moved));
        Assert.NotEqual(KeyAt(Home), KeyAt("http://10.0.0.7:8110"));
    }

    private static void Restart(string file)
    {
        GuestKeys.Release();
        File.WriteAllText(KeyFile, file);
    }

    private static string? KeyAt(string server)
    {
        ServerAddress.Chosen = server == ServerAddress.Here ? "" : server;
        var search = ServerAddress.Find();
        while (search.MoveNext())
        {
        }
        ServerAddress.SetReached();
        return GuestKeys.Get()?.Private;
    }

    private void SetKey(byte[] key)
    {
        using var players = new Microsoft.Data.Sqlite.SqliteConnection($"Data Source={Path.Combine(ServerFolder, "server.db")};Pooling=False");
        players.Open();
        using var back = players.CreateCommand();
        back.CommandText = "UPDATE players SET key = ?1";
        back.Parameters.AddWithValue("?1", key);
        Assert.Equal(1, back.ExecuteNonQuery());
    }
}
