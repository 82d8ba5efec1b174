/*
 * Checks that a map is never lost once the server has confirmed it, even if the process is killed
 * in the middle of its work. Three times, the test starts the real program on the same data
 * folder, publishes maps without a pause and kills the process after a random delay. A last start
 * then reads back all reserved maps over the web. The lists of reserved and confirmed ids grow
 * over all rounds, so later crashes must not harm earlier maps either.
 */
using System.Diagnostics;
using System.Net;
using System.Text.Json;
using System.Text.RegularExpressions;
using Xunit.Abstractions;

namespace Server.Tests;

/// <summary>Kills the server while a player publishes maps.</summary>
public sealed partial class ServerCrashTests(ITestOutputHelper output) : IDisposable
{
    /// <summary>
    /// All starts of the program share this folder; the maps of one round are still there in the
    /// next.
    /// </summary>
    private readonly string _folder = Directory.CreateTempSubdirectory("killed-").FullName;
    private readonly HttpClient _web = new(new SocketsHttpHandler { UseProxy = false });

    public void Dispose()
    {
        _web.Dispose();
        Directory.Delete(_folder, true);
    }

    [Fact]
    public async Task KilledServerKeepsConfirmedMaps()
    {
        var seed = Random.Shared.Next();
        // The seed is printed because the delays decide where the kill hits; with it, the delays
        // of a failed run can be repeated.
        output.WriteLine($"seed of the delays: {seed}");
        var random = new Random(seed);
        var confirmedIds = new List<string>();
        var reservedIds = new List<string>();
        for (var round = 0; round < 3; round++)
        {
            var (process, address) = await Start();
            try
            {
                using var client = new GatewayClient(await FindGateway(address));
                client.Login("Ann");
                Task? kill = null;
                // The loop has no other end than the kill: Publish returns null once the server no
                // longer answers.
                while (Publish(client, reservedIds) is { } id)
                {
                    confirmedIds.Add(id);
                    // Even on a slow computer, at least one map is confirmed by now.
                    kill ??= Task.Run(async () =>
                    {
                        await Task.Delay(random.Next(20, 250));
                        process.Kill();
                    });
                }
                // Awaiting the task passes on its errors and makes sure that it doesn't use the
                // process after it is disposed.
                await (kill ?? Task.CompletedTask);
            }
            finally
            {
                // This also stops the server when the login or the gateway lookup has failed
                // before any kill was planned. Waiting for the exit keeps two servers from using
                // the folder at the same time.
                process.Kill();
                await process.WaitForExitAsync();
                process.Dispose();
            }
        }

        var (lastProcess, lastAddress) = await Start();
        try
        {
            Assert.NotEmpty(confirmedIds);
            foreach (var id in reservedIds)
            {
                using var answer = await _web.GetAsync($"{lastAddress}/maps/map_{id}.json");
                var text = await answer.Content.ReadAsStringAsync();
                // A confirmed map must come back character for character. One that was only
                // reserved may be missing, but if it exists, it must be complete, too.
                Assert.True(text == Map(id) || answer.StatusCode == HttpStatusCode.NotFound && !confirmedIds.Contains(id),
                    $"map {id}: {answer.StatusCode}, {text.Length} characters");
            }
        }
        finally
        {
            lastProcess.Kill();
            await lastProcess.WaitForExitAsync();
            lastProcess.Dispose();
        }
    }

    /// <summary>The id of the published map; null when the server was gone before it confirmed the map.</summary>
    private static string? Publish(GatewayClient client, List<string> reservedIds)
    {
        if (Json.Decode(client.SendRequest("map", "upload_map", new Protocol { Type = 1, Json = $"uuid:{client.Uuid}," }))["id"] is not { Length: > 0 } id)
        {
            return null;
        }
        // The id is noted before the upload, so that a map is also checked if the server died
        // between storing and confirming it.
        reservedIds.Add(id);
        var map = new MapUpload { Data = Map(id), Uuid = id, Creator = $"{client.Uuid}", Name = id };
        return client.SendRequest("map", "upload_map_info", new Protocol { Type = 2, Pb = Google.Protobuf.MessageExtensions.ToByteString(map) }) == "ret:ok,"
            ? id : null;
    }

    /// <summary>
    /// The text depends on the id alone, so the last check can build it again for comparison. Its
    /// size of over 100,000 characters gives a kill the chance to hit a half-written map.
    /// </summary>
    private static string Map(string id) => $$"""{"TAG_FOR_MAP_JSON":true,"objects":[{"prefab":"{{id}}"}],"brief":"{{new string('x', 100_000)}}"}""";

    private async Task<IPEndPoint> FindGateway(string address)
    {
        using var list = JsonDocument.Parse(await _web.GetStringAsync($"{address}/1.0.0/serverlist_0.json"));
        return IPEndPoint.Parse(list.RootElement.GetProperty("list")[0].GetString()!);
    }

    /// <summary>Starts the whole program, as "./serve" does, and reads its address.</summary>
    private async Task<(Process, string Address)> Start()
    {
        // The program from the same build configuration as these tests.
        var folder = AppContext.BaseDirectory.Replace("/tests/Server.Tests/", "/src/Desktop/", StringComparison.Ordinal);
        var process = Process.Start(new ProcessStartInfo("dotnet",
            [$"{folder}tumblecrown.dll", "--serve", "--port", "0", "--data", _folder])
        { RedirectStandardOutput = true })!;
        // The output ends, and ReadLineAsync returns null, when the program exits early. Otherwise
        // the caller gets a running process, which it has to kill and dispose.
        while (await process.StandardOutput.ReadLineAsync() is { } line)
        {
            if (AddressPattern().Match(line) is { Success: true } match)
            {
                return (process, $"http://127.0.0.1:{(match.Groups[1].Success ? match.Groups[1].Value : "8110")}");
            }
        }
        throw new InvalidOperationException("The server has ended without printing its address.");
    }

    /// <summary>Without a network, the server only prints its port.</summary>
    [GeneratedRegex(@"^(?: +[\d.]+|There is no address .+?)(?::(\d+))?\.?$")]
    private static partial Regex AddressPattern();
}
