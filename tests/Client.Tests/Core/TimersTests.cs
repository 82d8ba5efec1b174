using Client.Core;

namespace Client.Tests.Core;

public sealed class TimersTests : CoreTest
{
    private readonly Timers _timers = Timers.Create();
    private readonly List<string> _calls = [];

    private VoidFuncVoid Note(string what) => () => _calls.Add(what);

    private void Pump(int frames, float seconds = 0.25f)
    {
        for (var i = 0; i < frames; i++)
        {
            Host.Step(1, seconds);
            _timers.Update();
        }
    }

    [Fact]
    public void ATimerComesAfterItsDelayEachTimeAndThenNoMore()
    {
        Assert.Equal(1, _timers.SetTimeout(0.5f, Note("a"), 2));

        // Exactly on time is not yet due, and the next delay counts from the frame that called.
        Pump(2);
        Assert.Empty(_calls);
        Pump(1);
        Assert.Single(_calls);
        Pump(2);
        Assert.Single(_calls);
        Pump(10);
        Assert.Equal(2, _calls.Count);
    }

    [Fact]
    public void ShortDelaysRunOnceAtTheEndOfTheNextPumpAndMayAddMore()
    {
        Assert.Equal(0, _timers.SetTimeout(0.02f, () => _timers.SetTimeout(0, Note("inner")), 3));
        _timers.SetTimeout(0.1f, Note("timer"));
        Pump(2);
        Assert.Equal(["timer", "inner"], _calls);

        _timers.EnableFastAsyncCall = false;
        Assert.NotEqual(0, _timers.SetTimeout(0, Note("late")));
        Pump(1);
        Assert.Equal("late", _calls[^1]);
    }

    [Fact]
    public void OnlySteadyTimersRunWhileTheGameStandsStill()
    {
        _timers.SetTimeout(0.1f, Note("scaled"));
        _timers.SetTimeoutSteady(0.1f, Note("steady"));
        Time.timeScale = 0;
        Pump(3);
        Assert.Equal(["steady"], _calls);
    }

    [Fact]
    public void AFailingTimerEndsAloneAndACancelledOneIsNotCalled()
    {
        long cancelled = 0;
        _timers.SetTimeout(0.1f, () => throw new InvalidOperationException("bad"), 5);
        _timers.SetTimeout(0.1f, () => _timers.CancleTimer(cancelled));
        cancelled = _timers.SetTimeout(0.1f, Note("cancelled"));
        _timers.SetTimeout(0.1f, Note("good"), -1);
        Pump(4);

        Assert.Equal(["good"], _calls);
        Assert.Single(Errors);
    }
}
