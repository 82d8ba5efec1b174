/*
 * Checks the two queues of the main thread: posted tasks all run in the next frame, per-frame
 * tasks one in each frame. Tasks write to _executed, and RunFrames of the host drives both queues.
 */
using Client.Bridge;
using Client.Net;

namespace Client.Tests.Net;

public sealed class MainThreadTests : IDisposable
{
    private readonly HeadlessHost _host = new();
    private readonly MainThread _main = new GameObject("Program").AddComponent<MainThread>();
    private readonly List<string> _executed = [];

    public void Dispose() => _host.Dispose();

    [Fact]
    public async Task PostedTasksRunInOrderInNextFrame()
    {
        await Task.Run(() =>
        {
            // The exception must not keep the tasks behind it from running.
            _main.Post(() => throw new InvalidOperationException("one bad task"));
            // A task posted by a running task waits for the following frame.
            _main.Post(() => { _executed.Add("first"); _main.Post(() => _executed.Add("later")); });
            _main.Post(() => _executed.Add("second"));
        });
        Assert.Empty(_executed);
        _host.RunFrames();
        Assert.Equal(["first", "second"], _executed);
        _host.RunFrames();
        Assert.Equal("later", _executed[^1]);
    }

    [Fact]
    public void EachFrameRunsOneQueuedTask()
    {
        for (var i = 0; i < 3; i++)
        {
            // Without this copy all three closures would share i and add "3".
            var number = i;
            LuaCodeBridgeExtras.PostPerFrameTask(() => _executed.Add($"{number}"));
        }
        _host.RunFrames(2);
        Assert.Equal(["0", "1"], _executed);
        _main.ClearPerFrameTask();
        _host.RunFrames();
        Assert.Equal(2, _executed.Count);
    }
}
