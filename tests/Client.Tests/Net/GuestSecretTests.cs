/*
 * Checks which secret the client presents to which server, by writing the key file and then
 * reading GuestSecret or logging in. Restart releases the secret before it replaces the file, so
 * that the next use reads the new text. Reach makes an address the current server, and the secrets
 * asked for afterwards belong to that address.
 */
using Client.Data;
using Client.Net;
using Client.Script;
using Client.Sdk;

namespace Client.Tests.Net;

/// <summary>Which secret which server gets to know.</summary>
public sealed class GuestSecretTests : OnlineTest
{
    private const string Shared = "0123456789abcdef0123456789abcdef";

    private static string KeyFile => Path.Combine(DataFolder.player.path, "account.key");

    [Fact]
    public void AnAccountFromWhenAllServersKnewOneSecretStaysAndTheOldSecretOpensItNoMore()
    {
        Restart(Shared);
        GoOnline();
        var me = StaticData.uuid;
        RpcClient.ins.Disconnect(true);
        // The account as it was made when only the shared secret was known.
        using (var players = new Microsoft.Data.Sqlite.SqliteConnection($"Data Source={Path.Combine(ServerFolder, "server.db")};Pooling=False"))
        {
            players.Open();
            using var back = players.CreateCommand();
            back.CommandText = "UPDATE players SET secret = ?1";
            back.Parameters.AddWithValue("?1", System.Security.Cryptography.SHA256.HashData(System.Text.Encoding.ASCII.GetBytes(Shared)));
            // The update has no condition, so exactly one row proves that the only account was
            // changed.
            Assert.Equal(1, back.ExecuteNonQuery());
        }
        // The second round shows that the account still opens with whatever the first login left
        // in the key file.
        for (var start = 0; start < 2; start++)
        {
            GuestSecret.Release();
            GoOnline();
            Assert.Equal(me, StaticData.uuid);
            RpcClient.ins.Disconnect(true);
        }
        // Whoever ran another server then knows it still.
        Restart($"{Shared}\n{Shared} here");
        GoOnline();
        Assert.NotEqual(me, StaticData.uuid);
    }

    [Fact]
    public void EachNamedServerGetsItsOwnAndTheOneThatMovedKeepsIts()
    {
        Restart("");
        var here = GuestSecret.Get()!.Secret;
        Reach("http://10.0.0.5:8110");
        var first = GuestSecret.Get()!.Secret;
        Assert.NotEqual(here, first);

        Reach("http://10.0.0.6:8110");
        Assert.Null(GuestSecret.Get());
        Assert.Equal(["http://10.0.0.5:8110"], GuestSecret.Earlier());
        GuestSecret.BeginAnew();
        Assert.DoesNotContain(GuestSecret.Get()!.Secret, new[] { here, first });

        Reach("http://10.0.0.7:8110");
        GuestSecret.KeepFrom("http://10.0.0.5:8110");
        // A sudden end in the middle of the next line.
        GuestSecret.Release();
        // The added line has 13 characters instead of 32 and no end of line; the complete lines
        // before it must still be read.
        File.AppendAllText(KeyFile, "\n0123456789abc");
        Assert.Equal(first, GuestSecret.Get()!.Secret);
    }

    private static void Restart(string file)
    {
        GuestSecret.Release();
        File.WriteAllText(KeyFile, file);
    }

    private static void Reach(string server)
    {
        ServerAddress.Chosen = server;
        var search = ServerAddress.Find();
        // The search is a coroutine, so it does its work only while it is stepped to its end.
        while (search.MoveNext())
        {
        }
        ServerAddress.SetReached();
    }
}
