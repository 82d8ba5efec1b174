using Client.App;
using Client.Data;

namespace Tournament.Tests;

/// <summary>A short form of the bot tournament. It has a project of its own because it takes long, and test projects run in parallel.</summary>
public sealed class BotTests
{
    public static TheoryData<int> Levels
    {
        get
        {
            var table = new ConfigScene();
            TextRecord.Parse("ConfigScene", File.ReadAllText(Path.Combine(ContentFiles.FindBasePath(), "Config/ConfigScene.asset")), table);
            return [.. table.scenes.Where(scene => scene.map is not null).Select(scene => scene.index)];
        }
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void BotsFinishEveryLevel(int level)
    {
        ContentFiles.SetRoots(ContentFiles.FindBasePath());
        Startup.ConnectParts();
        // Some players leave the game running for weeks.
        using var playthrough = new LevelPlaythrough(level, seed: level, days: level % 2 * 30);
        // Some brawls only end when the match's clock runs out.
        var levelResult = playthrough.Play(200);
        Assert.True(levelResult.IsFinished, levelResult.ToString());
        Assert.Equal(0, levelResult.Errors);
        Assert.DoesNotContain(levelResult.StuckReports, stuckReport => stuckReport.Seconds > 40);
    }
}
