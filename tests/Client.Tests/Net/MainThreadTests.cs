using Client.Bridge;
using Client.Net;

namespace Client.Tests.Net;

public sealed class MainThreadTests : IDisposable
{
    private readonly HeadlessHost _host = new();
    private readonly MainThread _main = new GameObject("Program").AddComponent<MainThread>();
    private readonly List<string> _ran = [];

    public void Dispose() => _host.Dispose();

    [Fact]
    public async Task WorkOfOtherThreadsRunsInTheNextFrameInItsOrder()
    {
        await Task.Run(() =>
        {
            _main.Post(() => throw new InvalidOperationException("one bad task"));
            _main.Post(() => { _ran.Add("first"); _main.Post(() => _ran.Add("later")); });
            _main.Post(() => _ran.Add("second"));
        });
        Assert.Empty(_ran);
        _host.Step();
        Assert.Equal(["first", "second"], _ran);
        _host.Step();
        Assert.Equal("later", _ran[^1]);
    }

    [Fact]
    public void ScriptsSpreadWorkOverFrames()
    {
        for (var i = 0; i < 3; i++)
        {
            var number = i;
            LuaCodeBridge.PostPerFrameTask(() => _ran.Add($"{number}"));
        }
        _host.Step(2);
        Assert.Equal(["0", "1"], _ran);
        _main.ClearPerFrameTask();
        _host.Step();
        Assert.Equal(2, _ran.Count);
    }
}
