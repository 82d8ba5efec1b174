/*
 * Runs a coroutine in simulated frames to test two objects that a coroutine can yield. Runner
 * yields the object under test and sets Done only once the engine resumes it, so Done tells
 * whether the wait is over.
 */
using System.Collections;
using Client.Core;

namespace Client.Tests.Core;

public sealed class WaitTests : GameTestWithLongFrames
{
    private sealed class Runner : ScriptBehaviour
    {
        public bool Done { get; private set; }

        public IEnumerator Wait(object wait)
        {
            yield return wait;
            Done = true;
        }
    }

    private readonly Runner _runner;

    public WaitTests() => _runner = new GameObject("runner").AddComponent<Runner>();

    [Fact]
    public void WaitsWhileCallbackReturnsTrue()
    {
        var polls = 0;
        // The callback returns true for polls 1 to 4 and false for the fifth, which ends the wait.
        _runner.StartCoroutine(_runner.Wait(new WaitForLambada(() => ++polls < 5)));
        while (!_runner.Done)
        {
            Game.RunFrames();
        }
        Assert.Equal(5, polls);
    }

    [Fact]
    public void WaitEndsWhenJobFails()
    {
        using var failNow = new ManualResetEventSlim();
        var job = new WaitForThreadJob(() =>
        {
            // Holds the job's thread, so that it is surely unfinished during the three frames
            // below.
            failNow.Wait();
            throw new IOException("full");
        });
        _runner.StartCoroutine(_runner.Wait(job));
        Game.RunFrames(3);
        Assert.False(_runner.Done);

        failNow.Set();
        Assert.True(SpinWait.SpinUntil(() => !job.Loop(), 60_000));
        Game.RunFrames();
        Assert.True(_runner.Done);
        Assert.IsType<IOException>(job.Error);
    }
}
