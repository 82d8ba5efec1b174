using System.Diagnostics;
using Wire;

namespace Tournament.Tests;

/// <summary>Three games, each in a process of its own, and a bot fight in a level on a real server.</summary>
public sealed class NetworkTests
{
    [Theory]
    [InlineData("0")]
    [InlineData("100,30,5")]
    public void AllPlayersSeeTheSameFight(string line)
    {
        ContentFiles.SetRoots(ContentFiles.FindBasePath());
        var folder = Directory.CreateTempSubdirectory("fight-").FullName;
        var reports = NetworkMatchTest.Play(BattleEntryMode.T1Melee, leaveAfter: 0, arguments => Process.Start(
            new ProcessStartInfo("dotnet", [Path.Combine(AppContext.BaseDirectory, "Tournament.dll"), .. arguments])
            {
                RedirectStandardOutput = true, Environment = { ["TMPDIR"] = folder },
            })!, line, level: 1).ToList();
        Directory.Delete(folder, true);
        // The same ranking, points and hits, the last of which were deadly.
        Assert.Contains("=0", reports[0]);
        Assert.All(reports, report => Assert.Equal(reports[0], report));
    }
}
