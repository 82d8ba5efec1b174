/*
 * Drives the engine frame by frame through a host and checks when hooks, scene loads, coroutines
 * and physics steps happen. HookLogger writes hooks with the name of their object to the shared
 * s_log, while Worker keeps a log of its own; most tests compare these entries or their order. The
 * test framework makes a new instance for each test, so the host is fresh, and the constructor
 * empties the static log.
 */
using System.Collections;

namespace EngineApi.Tests;

public sealed class LifeCycleTests : IDisposable
{
    private readonly HeadlessHost _host = new();
    /// <summary>
    /// Static, because the nested behaviours have no reference to the test instance. Tests of one
    /// class don't run in parallel by default, so their entries don't mix.
    /// </summary>
    private static readonly List<string> s_log = [];

    public LifeCycleTests() => s_log.Clear();

    public void Dispose() => _host.Dispose();

    private class HookLogger : ScriptBehaviour
    {
        protected override void Awake() => Log("awake");
        protected override void OnEnable() => Log("enable");
        protected override void Start() => Log("start");
        protected internal override void FixedUpdate() => Log("fixed");
        protected internal override void Update() => Log("update");
        protected internal override void LateUpdate() => Log("late");
        protected override void OnDisable() => Log("disable");
        protected override void OnDestroy() => Log("destroy");
        private void Log(string what) => s_log.Add($"{name}.{what}");
    }

    [ExecutionOrder(-1)]
    private sealed class EarlyHookLogger : HookLogger;

    /// <summary>In seconds: the game time that passes in a frame, the length of the frames before it, and its own length.</summary>
    [Theory]
    [InlineData(0.1f, 0.02f, 3f)]
    [InlineData(0.2f, 0.2f, 0.2f)]
    [InlineData(0.25f, 3f, 3f)]
    public void FrameTimeLimitIsHigherAfterLongFrames(float passed, float before, float frame)
    {
        // After short frames, one of 3 seconds lets just 0.1 pass and counts 2.9 as missed; after
        // long ones the limit is 0.25. The tolerance for fixedTime is a little over one physics
        // step of 0.02.
        _host.RunFrames(2, before);
        var fixedTimeBefore = Time.fixedTime;
        _host.RunFrames(1, frame);
        Assert.Equal(passed, Time.deltaTime, 0.001f);
        Assert.Equal(frame - passed, Time.missedDeltaTime, 0.001f);
        Assert.Equal(passed, Time.fixedTime - fixedTimeBefore, 0.021f);
    }

    [Fact]
    public void HooksRunInOrder()
    {
        var created = new GameObject("a");
        created.AddComponent<HookLogger>();
        Assert.Equal(["a.awake", "a.enable"], s_log);

        // A frame of 0.02 seconds holds one physics step. The later frame of 0.001 is too short
        // for another, so a.fixed is expected once.
        _host.RunFrames(1, 0.02f);
        // Of several calls, the one with the earliest time counts.
        Object.Destroy(created, 100);
        Object.Destroy(created);
        // The object outlives the call: it still gets its update and late hooks in the next frame
        // and is destroyed after them.
        Assert.True(created != null);
        _host.RunFrames(1, 0.001f);

        Assert.True(created == null);
        Assert.Equal(["a.awake", "a.enable", "a.start", "a.fixed", "a.update", "a.late", "a.update", "a.late", "a.disable", "a.destroy"], s_log);
    }

    [Fact]
    public void ActivationRunsEveryAwakeBeforeOnEnable()
    {
        var parent = new GameObject("p");
        parent.SetActive(false);
        parent.AddComponent<HookLogger>();
        var child = new GameObject("c");
        child.transform.SetParent(parent.transform);
        child.AddComponent<HookLogger>();
        _host.RunFrames();
        Assert.Empty(s_log);

        // Both objects wake before either is enabled, so an OnEnable can rely on the other's
        // Awake.
        parent.SetActive(true);
        Assert.Equal(["p.awake", "c.awake", "p.enable", "c.enable"], s_log);
    }

    [Fact]
    public void LowerExecutionOrderUpdatesFirst()
    {
        // a is created first, so creation order alone would put it ahead of b.
        new GameObject("a").AddComponent<HookLogger>();
        new GameObject("b").AddComponent<EarlyHookLogger>();
        _host.RunFrames(1, 0.001f);
        Assert.True(s_log.IndexOf("b.update") < s_log.IndexOf("a.update"));
    }

    private sealed class Spawner : ScriptBehaviour
    {
        protected internal override void Update()
        {
            new GameObject("new").AddComponent<HookLogger>();
            // Without this, a second object would be spawned in the next frame.
            enabled = false;
        }
    }

    [Fact]
    public void NewBehaviourStartsBeforeItsFirstUpdate()
    {
        new GameObject().AddComponent<Spawner>();
        _host.RunFrames(2, 0.001f);
        Assert.Equal(["new.awake", "new.enable"], s_log.Take(2));
        Assert.True(s_log.IndexOf("new.start") < s_log.IndexOf("new.update"));
    }

    private sealed class FailingBehaviour : ScriptBehaviour
    {
        protected internal override void Update() => throw new InvalidOperationException("on purpose");
    }

    [Fact]
    public void FailingHookIsLoggedAndStopsNoOther()
    {
        new GameObject("bad").AddComponent<FailingBehaviour>();
        new GameObject("good").AddComponent<HookLogger>();
        _host.RunFrames();
        Assert.Contains("good.update", s_log);
        // The exception is logged once and doesn't reach the caller of RunFrames, where it would
        // have failed the test.
        Assert.Equal(1, Debug.errorCount);
    }

    [Fact]
    public void ScenesLoadedTogetherAreCreatedBeforeAnyStarts()
    {
        SceneManager.Register("one", () => new GameObject("one").AddComponent<HookLogger>());
        SceneManager.Register("two", () => new GameObject("two").AddComponent<HookLogger>());
        var kept = new GameObject("kept");
        Object.DontDestroyOnLoad(kept);
        var old = new GameObject("old");
        // Neither load acts at once, which is why old still exists right after them.
        SceneManager.LoadScene("one");
        SceneManager.LoadScene("two", LoadSceneMode.Additive);
        Assert.True(old != null);
        _host.RunFrames(2);

        Assert.True(old == null);
        Assert.True(kept != null);
        Assert.True(s_log.IndexOf("two.awake") < s_log.IndexOf("one.start"));
        Assert.Equal("one", SceneManager.activeScene.name);

        // With "two" loaded again, three loads are followed by one unload, and 2 scenes must
        // remain.
        SceneManager.LoadScene("two", LoadSceneMode.Additive);
        _host.RunFrames();
        SceneManager.UnloadSceneAsync("two");
        _host.RunFrames();
        Assert.Equal(2, SceneManager.sceneCount);
    }

    private sealed class Worker : ScriptBehaviour
    {
        public List<string> Log { get; } = [];

        public IEnumerator Work()
        {
            Log.Add("begun");
            yield return null;
            Log.Add("next frame");
            yield return new WaitForSeconds(1);
            Log.Add("scaled second");
            yield return new WaitForSecondsRealtime(1);
            Log.Add("real second");
            yield return Nested();
            Log.Add("nested done");
        }

        private IEnumerator Nested()
        {
            yield return new WaitForEndOfFrame();
            Log.Add("end of frame");
        }

        /// <summary>
        /// Started through its name as a string, so renaming it breaks a test without a compile
        /// error. The same goes for Tick.
        /// </summary>
        private IEnumerator Named(object? value)
        {
            yield return null;
            Log.Add($"named {value}");
        }

        /// <summary>
        /// With 0 frames the object is deactivated while StartCoroutine is still running, otherwise
        /// during a later frame. Either way the body goes on to its next yield, and the entry from
        /// the finally block shows that the abandoned iterator gets disposed.
        /// </summary>
        public IEnumerator DeactivateItself(int frames, string entry)
        {
            try
            {
                for (var i = 0; i < frames; i++)
                {
                    yield return null;
                }
                gameObject.SetActive(false);
                Log.Add(entry);
                yield return null;
                Log.Add("after the wait");
            }
            finally
            {
                Log.Add("closed");
            }
        }

        private void Tick() => Log.Add("tick");
    }

    [Fact]
    public void CoroutinesWaitForFramesSecondsAndOtherCoroutines()
    {
        var worker = new GameObject().AddComponent<Worker>();
        // StartCoroutine runs the body up to its first yield before it returns.
        worker.StartCoroutine(worker.Work());
        Assert.Equal(["begun"], worker.Log);
        _host.RunFrames();
        Assert.Equal("next frame", worker.Log[^1]);
        Time.timeScale = 0.5f;
        // At half speed 1.9 real seconds are 0.95 scaled ones, too few for WaitForSeconds(1); 0.2
        // more make 1.05. The realtime wait ignores the scale, so another 1.1 seconds are enough
        // for it and the nested wait.
        _host.Run(1.9f);
        Assert.Equal("next frame", worker.Log[^1]);
        _host.Run(0.2f);
        Assert.Equal("scaled second", worker.Log[^1]);
        _host.Run(1.1f);
        Assert.Equal("nested done", worker.Log[^1]);
    }

    [Fact]
    public void CoroutinesStopByNameAndWithTheirObject()
    {
        var worker = new GameObject().AddComponent<Worker>();
        worker.StartCoroutine("Named", 1);
        worker.StartCoroutine("Named", 2);
        // Stops both coroutines of that name. They are still at their first yield, so neither has
        // logged anything.
        worker.StopCoroutine("Named");
        worker.StartCoroutine("Named", 3);
        worker.InvokeRepeating("Tick", 0.5f, 0.5f);
        // Ticks fall at 0.5 and 1 second, so two of them fit into 1.1.
        _host.Run(1.1f);
        Assert.Equal(["named 3", "tick", "tick"], worker.Log);

        worker.StartCoroutine("Named", 4);
        worker.gameObject.SetActive(false);
        // With the ticks cancelled, a count that stays at 3 shows that reactivating the object
        // doesn't resume the fourth coroutine.
        worker.CancelInvoke();
        worker.gameObject.SetActive(true);
        _host.Run(1);
        Assert.Equal(3, worker.Log.Count);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void CoroutineStopsAtWaitAfterDeactivatingObject(int framesBefore)
    {
        var worker = new GameObject().AddComponent<Worker>();
        worker.StartCoroutine(worker.DeactivateItself(framesBefore, "before the wait"));
        _host.RunFrames(4);
        Assert.Equal(["before the wait", "closed"], worker.Log);
    }

    [Fact]
    public void PhysicsStepsAreIndependentOfFrameRate()
    {
        new GameObject("a").AddComponent<HookLogger>();
        // Empties the log first, so that the count covers just the frames run here.
        int Steps(int frames, float length)
        {
            s_log.Clear();
            _host.RunFrames(frames, length);
            return s_log.Count(line => line == "a.fixed");
        }
        Assert.Equal(50, Steps(50, 0.02f));
        // The frames add up to one second, or 50 steps of 0.02, but a step at either end may fall
        // into a neighbouring run.
        Assert.InRange(Steps(144, 1 / 144f), 49, 51);
        // After short frames, one of 10 seconds is cut to 0.1, which holds 0.1 / 0.02 = 5 steps.
        Assert.Equal(5, Steps(1, 10));
    }
}
