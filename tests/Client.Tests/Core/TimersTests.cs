/*
 * Tests Timers, which calls functions after a delay in scaled or unscaled game time. Time moves in
 * RunFrames, which runs a frame and then calls Update, as the timers don't advance by themselves.
 * Callbacks made by Record add their label to _calls, so the tests can check both order and
 * number.
 */
using Client.Core;

namespace Client.Tests.Core;

public sealed class TimersTests : GameTestWithLongFrames
{
    private readonly Timers _timers = Timers.Create();
    private readonly List<string> _calls = [];

    private VoidFuncVoid Record(string label) => () => _calls.Add(label);

    private void RunFrames(int frames, float seconds = 0.25f)
    {
        for (var i = 0; i < frames; i++)
        {
            Game.RunFrames(1, seconds);
            _timers.Update();
        }
    }

    [Fact]
    public void TimerRepeatsAfterEachDelayAndStops()
    {
        Assert.Equal(1, _timers.SetTimeout(0.5f, Record("a"), 2));

        // A timer is only due when more than its delay has passed. The next delay counts from the frame of the last call.
        RunFrames(2);
        Assert.Empty(_calls);
        RunFrames(1);
        Assert.Single(_calls);
        RunFrames(2);
        Assert.Single(_calls);
        // The calls come at 0.75 s and 1.5 s, and the ten further frames show that no third one
        // follows.
        RunFrames(10);
        Assert.Equal(2, _calls.Count);
    }

    [Fact]
    public void ShortDelaysRunAtEndOfNextFrame()
    {
        // A very short delay gets no timer and so returns 0, which can't be used to cancel it.
        Assert.Equal(0, _timers.SetTimeout(0.02f, () => _timers.SetTimeout(0, Record("inner")), 3));
        _timers.SetTimeout(0.1f, Record("timer"));
        RunFrames(2);
        Assert.Equal(["timer", "inner"], _calls);

        _timers.EnableFastAsyncCall = false;
        Assert.NotEqual(0, _timers.SetTimeout(0, Record("late")));
        RunFrames(1);
        Assert.Equal("late", _calls[^1]);
    }

    [Fact]
    public void OnlyUnscaledTimersRunWhilePaused()
    {
        _timers.SetTimeout(0.1f, Record("scaled"));
        _timers.SetTimeoutSteady(0.1f, Record("steady"));
        // Game time stands still from here on, but the frames go on.
        Time.timeScale = 0;
        RunFrames(3);
        Assert.Equal(["steady"], _calls);
    }

    [Fact]
    public void FailingAndCanceledTimersStopOnlyThemselves()
    {
        long canceled = 0;
        _timers.SetTimeout(0.1f, () => throw new InvalidOperationException("bad"), 5);
        // The lambda reads the variable when it runs, by which time it holds the number of the
        // next timer. That timer is due in the same frame and must still not be called.
        _timers.SetTimeout(0.1f, () => _timers.CancleTimer(canceled));
        canceled = _timers.SetTimeout(0.1f, Record("cancelled"));
        _timers.SetTimeout(0.1f, Record("good"), -1);
        RunFrames(4);

        // Four frames would allow several calls, so -1 means a single call here, unlike in
        // TimerQueue.
        Assert.Equal(["good"], _calls);
        Assert.Single(Errors);
    }
}
