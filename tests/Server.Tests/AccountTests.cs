using System.Net;
using System.Security.Cryptography;
using System.Text;
using Microsoft.Data.Sqlite;

namespace Server.Tests;

/// <summary>Who gets into an account, and who doesn't.</summary>
public sealed class AccountTests : IDisposable
{
    private const string OldSecret = "0123456789abcdef0123456789abcdef";

    private readonly string _folder = Directory.CreateTempSubdirectory("accounts-").FullName;
    private readonly GameServer _server;

    public AccountTests() => _server = GameServer.Start(new ServerOptions
    {
        WebPort = 0, BattlePort = 0, GatewayPort = 0, ChatPort = 0, PluginPort = 0, PluginLogPort = 0, DataFolder = _folder,
    });

    public void Dispose()
    {
        _server.Dispose();
        Directory.Delete(_folder, true);
    }

    [Fact]
    public void AnAccountFromWhenSecretsTravelledTakesTheKeyOfWhoeverKnowsItsSecretAndNoOther()
    {
        Insert(1000007, SHA256.HashData(Encoding.ASCII.GetBytes(OldSecret)));
        Assert.DoesNotContain("1000007", Login("stranger", new string('a', 32)));
        // The answer may have got lost, so the same comes once more.
        Assert.Contains("1000007", Login("owner", new string('b', 32), OldSecret));
        Assert.Contains("1000007", Login("owner", new string('b', 32), OldSecret));
        Assert.Contains("1000007", Login("owner"));
        Assert.DoesNotContain("1000007", Login("listener", OldSecret));
    }

    [Fact]
    public void WhatWasHeardOrPassedOnOpensNothing()
    {
        using var owner = Connect();
        var token = owner.WriteToken("owner", "127.0.0.1");
        Assert.Contains("trust", owner.TryToken(token));
        using var other = Connect();
        foreach (var attempt in new[]
        {
            token,
            // The owner plays on a server that stands in between.
            other.WriteToken("owner", "10.0.0.9"),
            // The right answer under somebody else's key.
            $"{other.WriteToken("other", "127.0.0.1").Split(' ')[0]} {other.WriteToken("owner", "127.0.0.1").Split(' ')[1]}",
            new string('0', 128) + " " + new string('0', 128), "", "x",
        })
        {
            Assert.Equal("""{"error":"token"}""", other.TryToken(attempt));
        }
        Assert.Contains("error", other.Ask("player", "login", new Protocol { Type = 1, Json = $$"""{"secret":"{{OldSecret}}"}""" }));
        Assert.Single(Operator.Players(_folder));
    }

    /// <summary>Otherwise others would be matched with accounts that nobody plays.</summary>
    [Fact]
    public void OnlyWhoeverIsThereAsksForMatches()
    {
        using var first = Connect();
        using var second = Connect();
        first.Login("owner");
        second.Login("owner");
        Assert.Equal("""{"error":"login"}""", AskForMatch(first));
        Assert.Equal("{}", AskForMatch(second));
        Assert.Equal("""{"error":"token"}""", second.TryLogin("other"));
        second.Login("owner");
        Assert.Equal("{}", AskForMatch(second));

        static string? AskForMatch(GatewayGuest guest) => guest.Ask("room", "match", new Protocol { Type = 1, Json = """{"mode":1}""" });
    }

    [Theory]
    [InlineData("1.135.7", 3)]
    [InlineData("1.136.0", 1)]
    public async Task AGameThatWouldSendASecretHearsThatItIsTooOld(string version, int status)
    {
        using var web = new HttpClient(new SocketsHttpHandler { UseProxy = false });
        Assert.Contains($"\"status\":{status}", await web.GetStringAsync($"http://127.0.0.1:{_server.Options.WebPort}/{version}/serverlist_0.json"));
    }

    private GatewayGuest Connect() => new(new IPEndPoint(IPAddress.Loopback, _server.Options.GatewayPort));

    private string Login(string name, params string[] oldSecrets)
    {
        using var guest = Connect();
        return guest.TryLogin(name, oldSecrets)!;
    }

    private void Insert(long uuid, byte[] key)
    {
        using var database = new SqliteConnection($"Data Source={Path.Combine(_folder, "server.db")};Pooling=False");
        database.Open();
        using var command = database.CreateCommand();
        command.CommandText = "INSERT INTO players(uuid, key, profile) VALUES(?1, ?2, '{\"name\":\"Ann\"}')";
        command.Parameters.AddWithValue("?1", uuid);
        command.Parameters.AddWithValue("?2", key);
        command.ExecuteNonQuery();
    }
}
