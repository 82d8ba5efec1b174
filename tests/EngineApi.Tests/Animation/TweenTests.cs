/*
 * Checks tweens by stepping a host and comparing the animated values after each run. The To helper
 * animates the field _value with a linear ease, so its value after a number of quarter-second
 * frames can be worked out by hand; callbacks leave their names in _log. Other tests move
 * transforms, join tweens into a sequence or let a coroutine wait for one.
 */
namespace EngineApi.Tests.AnimationTests;

public sealed class TweenTests : IDisposable
{
    private readonly HeadlessHost _host = new();
    private readonly List<string> _log = [];
    private float _value;

    public void Dispose() => _host.Dispose();

    private Tween To(float end, float duration) => Tween.To(() => _value, v => _value = v, end, duration).SetEase(Ease.Linear);

    // Frames of a quarter second make every moment exact.
    private void RunFrames(int count) => _host.RunFrames(count, 0.25f);

    public TweenTests() => Time.maximumDeltaTime = 10;

    [Fact]
    public void TweenStartsFromCurrentValueAfterDelayAndEndsExactly()
    {
        To(3, 0.5f).SetDelay(0.5f).OnComplete(() => _log.Add("done"));
        RunFrames(1);
        // Changed during the delay: the tween must read its start when it begins at 0.5, not when
        // it is created. At 0.75 it is halfway from 1 to 3.
        _value = 1;
        RunFrames(2);
        Assert.Equal(2, _value);
        RunFrames(1);
        Assert.Equal(3, _value);
        // A finished tween must leave the value alone, or 9 would be overwritten.
        _value = 9;
        RunFrames(2);
        Assert.Equal((9, "done"), (_value, Assert.Single(_log)));
    }

    [Theory]
    [InlineData(false, new float[] { 1, 2, 3, 0, 1, 2, 3, 4, 4 })]
    [InlineData(true, new float[] { 1, 2, 3, 4, 3, 2, 1, 0, 0 })]
    public void LoopsRestartOrYoyo(bool yoyo, float[] expected)
    {
        // Two loops mean two runs in all. At the end of the first, a restarting tween already
        // shows the start, 0, while a yoyo shows 4 and turns back, ending at 0.
        To(4, 1).SetLoops(2, yoyo);
        foreach (var value in expected)
        {
            RunFrames(1);
            Assert.Equal(value, _value);
        }
    }

    [Fact]
    public void TweenEndsWhenTargetIsDestroyed()
    {
        var movedObject = new GameObject("thing");
        var killed = 0;
        movedObject.transform.MoveTo(Vector3.one, 1).OnKill(() => killed++).OnComplete(() => _log.Add("never"));
        RunFrames(1);
        Object.DestroyImmediate(movedObject);
        RunFrames(5);
        Assert.Equal((1, 0, 0), (killed, _log.Count, Debug.errorCount));
    }

    [Fact]
    public void TweensAreControlledByIdOrTarget()
    {
        var target = new GameObject("t").transform;
        To(1, 1).SetId("a");
        To(5, 1).SetId("a");
        To(7, 1).SetId("").SetTarget(target).Pause();
        Assert.Equal(0, Tween.Kill(""));
        // The second argument moves both tweens to their ends before they go: first to 1, then to
        // 5, so 5 remains.
        Assert.Equal(2, Tween.Kill("a", true));
        Assert.Equal(5, _value);
        RunFrames(4);
        Assert.Equal(5, _value);
        // The paused tween is found by its target; those with the id a are gone, so there is
        // nothing to play.
        Assert.Equal((1, 0), (Tween.Play(target), Tween.Play("a")));
        RunFrames(4);
        Assert.Equal(7, _value);
    }

    [Fact]
    public void UnscaledTweensRunWhilePaused()
    {
        Time.timeScale = 0;
        var other = 0f;
        To(4, 1).SetUnscaled();
        Tween.To(() => other, v => other = v, 4, 1);
        RunFrames(2);
        Assert.Equal((2, 0), (_value, other));
    }

    [Fact]
    public void SequencePlaysPartsInOrderInEveryLoop()
    {
        var side = 0f;
        // One loop lasts 1 second: 0.5 for the first tween, 0.25 of pause and 0.25 back to 0. The
        // joined tween runs beside the first one and, being shorter, adds no time.
        Tween.Sequence()
            .AppendCallback(() => _log.Add("start"))
            .Append(To(2, 0.5f))
            .Join(Tween.To(() => side, v => side = v, 1, 0.25f))
            .AppendInterval(0.25f)
            .AppendCallback(() => _log.Add("middle"))
            .Append(To(0, 0.25f))
            .SetLoops(2)
            .OnComplete(() => _log.Add("end"));
        var seen = new List<float>();
        for (var i = 0; i < 8; i++)
        {
            RunFrames(1);
            seen.Add(_value);
        }
        Assert.Equal([1, 2, 2, 0, 1, 2, 2, 0], seen);
        Assert.Equal(["start", "middle", "start", "middle", "end"], _log);
    }

    [Fact]
    public void PunchAndShakeReturnToStart()
    {
        var target = new GameObject("t").transform;
        target.localPosition = Vector3.one;
        target.PunchScale(Vector3.one, 1);
        target.ShakePosition(new Vector3(0, 0, 2), 1);
        var (scale, shake) = (0f, 0f);
        for (var i = 0; i < 70; i++)
        {
            _host.RunFrames();
            scale = Math.Max(scale, target.localScale.x);
            shake = Math.Max(shake, Math.Abs(target.localPosition.z - 1));
            Assert.Equal(1, target.localPosition.y);
        }
        Assert.InRange(scale, 1.5f, 2);
        Assert.InRange(shake, 0.3f, 2);
        Assert.Equal((Vector3.one, Vector3.one), (target.localScale, target.localPosition));
    }

    [Fact]
    public void EasesAreContinuousFromZeroToOne()
    {
        foreach (var ease in Enum.GetValues<Ease>())
        {
            var last = 0f;
            for (var i = 1; i <= 1000; i++)
            {
                var now = Easing.Evaluate(ease, i / 1000f);
                // Even a steep ease must move by less than 0.06 within a thousandth of the time.
                // Going past 1 on the way is allowed, but the end has to be exactly 1.
                Assert.True(Math.Abs(now - last) < 0.06f, $"{ease} jumps at {i}");
                last = now;
            }
            Assert.Equal(1, last);
        }
    }

    [Fact]
    public void CoroutineCanWaitForTween()
    {
        var script = new GameObject("s").AddComponent<Waiter>();
        script.StartCoroutine(script.Wait(To(1, 0.5f)));
        RunFrames(1);
        Assert.False(script.over);
        RunFrames(3);
        Assert.True(script.over);
    }

    private sealed class Waiter : ScriptBehaviour
    {
        public bool over;

        public System.Collections.IEnumerator Wait(Tween tween)
        {
            yield return tween;
            over = true;
        }
    }

    [Fact]
    public void RunningTweensDontAllocate()
    {
        var target = new GameObject("t").transform;
        // Long enough for both tweens to be still running after the warm-up and during the
        // measured frames.
        target.MoveTo(Vector3.one, 100);
        target.PunchScale(Vector3.one, 100);
        _host.RunFrames(200);
        Assert.Equal(0, Allocations.Measure(() => _host.RunFrames(100)));
    }
}
