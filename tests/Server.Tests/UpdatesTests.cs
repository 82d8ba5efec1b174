/*
 * Checks Updates and ServerOptions by what they return. Each update case builds version folders in
 * a temporary directory of its own, since xUnit makes a new instance per case, and compares the
 * offered version and address. Dispose deletes the directory with its contents.
 */
namespace Server.Tests;

public sealed class UpdatesTests : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("updates-");

    public void Dispose() => _folder.Delete(true);

    /// <summary>Players can only get a new build of the game from a web page, so without one it isn't offered to them.</summary>
    [Theory]
    [InlineData("1.135.0", null, "1.135.2", "http://here/")]
    [InlineData("1.135.2", null, "1.135.2", "http://here/")]
    [InlineData("1.134.0", null, "1.134.0", "http://here/")]
    [InlineData("1.135.0", "https://example.org/game", "1.136.0", "https://example.org/game")]
    [InlineData("1.135.0", "file:///bin/sh", "1.135.2", "http://here/")]
    public void NewBuildIsOfferedOnlyWithDownloadPage(string installed, string? page, string offered, string url)
    {
        // Version 1.135.0 gets 1.135.2, the highest one that shares its first two numbers. 1.136
        // needs a page and is reported as 1.136.0.
        foreach (var version in new[] { "1.135.1", "1.135.2", "1.136" })
        {
            _folder.CreateSubdirectory("updates/" + version);
        }
        if (page is not null)
        {
            // The line break mustn't end up in the address, and a file address counts as no page.
            File.WriteAllText(Path.Combine(_folder.FullName, "updates/page.txt"), page + "\n");
        }
        var record = new Updates(_folder.FullName).GetVersionRecord(installed, "http://here");
        Assert.Equal((offered, url), (record.Version, record.Url));
    }

    [Fact]
    public void ServerPortsAreConsecutive()
    {
        Assert.Equal((9001, 9002, 9003, 9004, 9005), GetPorts(new ServerOptions().WithPortsFrom(9000)));
        // Zero stays zero for all five instead of becoming 1 to 5.
        Assert.Equal((0, 0, 0, 0, 0), GetPorts(new ServerOptions().WithPortsFrom(0)));

        static (int, int, int, int, int) GetPorts(ServerOptions options) =>
            (options.BattlePort, options.GatewayPort, options.ChatPort, options.PluginPort, options.PluginLogPort);
    }
}
