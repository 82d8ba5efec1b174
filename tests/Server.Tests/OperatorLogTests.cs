/*
 * Checks that the server's log stays readable and limited in size, whatever players send. One test
 * runs a whole server with a real log file and inspects the lines afterwards, while the others
 * drive ActivityLog and LogFile directly. The files lie in a temporary folder that Dispose deletes
 * after each test.
 */
using System.Net;

namespace Server.Tests;

public sealed class OperatorLogTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("log-").FullName;

    public void Dispose() => Directory.Delete(_folder, true);

    [Fact]
    public void PlayersCanNeitherForgeEntriesNorFillLog()
    {
        // The server is disposed before the log, so it can still write while stopping. Both must
        // be closed before the file is read below.
        using (var log = new ServerLog(_folder))
        using (var server = GameServer.Start(new ServerOptions
        {
            WebPort = 0, BattlePort = 0, GatewayPort = 0, ChatPort = 0, PluginPort = 0, PluginLogPort = 0, DataFolder = _folder, Log = log.Write,
        }))
        {
            log.Write("half an emoji: \ud83d");
            using var client = new GatewayClient(new(IPAddress.Loopback, server.Options.GatewayPort));
            client.Login("owner");
            // The name contains double quotes and a line break, which could pass for the end of
            // one entry and the start of another. The log is expected to show it as "Ann', 2
            // 'Bob".
            client.SendRequest("player", "save", new Protocol { Type = 1, Json = """{"name":"Ann\", 2 \"Bob\n"}""" });
            for (var i = 0; i < 30; i++)
            {
                client.SendRequest("join", """{"vid":"1"}""");
            }
            using var restless = new GatewayClient(new(IPAddress.Loopback, server.Options.GatewayPort));
            for (var i = 0; i < 25; i++)
            {
                restless.Login("restless");
            }
            // The text after the line break imitates an entry. It must come out indented by four
            // spaces, since the pattern below accepts only years from 2020 on at the start of a
            // line.
            log.Write("web: /\n2000-01-01 00:00:00 login: 3\u2028\e[2J\u202e");
        }
        var lines = File.ReadAllLines(Path.Combine(_folder, "log", "server.log"));
        Assert.All(lines, static line => Assert.Matches(@"^(20[2-9]\d-\d\d-\d\d \d\d:\d\d:\d\d |    )\P{C}*$", line));
        Assert.Single(lines, static line => line.EndsWith(" \"Ann', 2 'Bob\" (10 times so far)"));
        Assert.Single(lines, static line => line.Contains("disconnected") && line.EndsWith(" \"Ann', 2 'Bob\""));
        // With one line for each of the 30 joins and 25 logins there would be at least 55.
        Assert.InRange(lines.Length, 20, 31);
    }

    [Fact]
    public void StrangersCantHidePlayers()
    {
        List<string> lines = [];
        var log = new ActivityLog(lines.Add, new Quota(1, 1, 1), TimeProvider.System, static _ => "Ann");
        for (var address = 1; address <= 5000; address++)
        {
            log.AddRefusal(new(new IPAddress(address)), "connection (silent)");
        }
        log.AddRefusal(new(IPAddress.Loopback, 7), "join (full)");
        Assert.Equal("refused join (full): 7 \"Ann\"", lines[^1]);
        // About a tenth of the 5000 refusals are written out, and the known player's refusal still
        // gets its own line after them.
        Assert.InRange(lines.Count, 500, 510);
    }

    [Fact]
    public void FullFileReplacesPreviousOne()
    {
        var file = new LogFile(_folder, "server.log");
        for (var i = 0; i < 30; i++)
        {
            // Each entry is 1 MiB, so 30 MiB are written in all, of which 5 to 13 MiB may remain
            // on disk.
            file.Append(new string('x', 1 << 20));
        }
        Assert.InRange(Directory.GetFiles(_folder, "*", SearchOption.AllDirectories).Sum(static path => new FileInfo(path).Length), 5 << 20, 13 << 20);
    }
}
