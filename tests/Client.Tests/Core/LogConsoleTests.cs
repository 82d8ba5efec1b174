/*
 * Checks the two on-screen logs: VisualizationLog, which puts the newest entry first, and GUILog,
 * which puts it last. Both limit how much text they keep.
 */
using Client.Core;
using EngineApi.UI;

namespace Client.Tests.Core;

public sealed class LogConsoleTests : GameTestWithLongFrames
{
    /// <summary>
    /// The template refers to components of this assembly, so they are registered before the first
    /// test loads it.
    /// </summary>
    static LogConsoleTests() => ComponentTypes.Register(typeof(VisualizationLog).Assembly);

    [Fact]
    public void ConsoleShowsNewestLineFirstAndClears()
    {
        var console = Template.Load("UI/log.template").Instantiate().GetComponent<VisualizationLog>()!;
        Debug.Log("older");
        Debug.LogWarning("newer");
        Game.RunFrames(2);
        Assert.False(console.page!.activeSelf);

        console.toggle!.onClick!.Invoke();
        Game.RunFrames(2);
        Assert.True(console.page.activeSelf);
        Assert.Equal("隐藏日志", console.toggle.GetComponentInChildren<Text>()!.text);
        // The pattern demands "newer" before "older", so it fails if the order is reversed.
        Assert.Matches("【—Warning—】</color>\nnewer\n(.|\n)*【—Log—】</color>\nolder\n", console.label!.text);

        // One entry of 9,000 characters is enough to push the earlier ones out of the text.
        console.HandleLog(new string('x', 9000), "", LogType.Log);
        Assert.DoesNotContain("newer", console.logs);
        console.clear!.onClick!.Invoke();
        Assert.Equal("", console.logs);
    }

    [Fact]
    public void GuiLogKeepsLastTwentyLines()
    {
        for (var i = 0; i < 21; i++)
        {
            GUILog.intsance.Log("line " + i);
        }
        var lines = GUILog.intsance.GetComponentInChildren<Text>()!.text.Split('\n');
        Assert.Equal((20, "line 1", "line 20"), (lines.Length, lines[0], lines[^1]));
    }
}
