/*
 * Checks that an exception in a module, scene factory or listener, or an extreme body position,
 * doesn't stop the rest of the engine. Each test puts something broken next to something intact,
 * runs frames on the headless host and then looks at the intact part. xUnit creates the class anew
 * for each test, so each one gets its own host, which Dispose ends.
 */
namespace EngineApi.Tests;

public sealed class SafeInvokerTests : IDisposable
{
    private readonly HeadlessHost _host = new();

    public void Dispose() => _host.Dispose();

    [Fact]
    public void RepeatedErrorsAreThrottledAndContained()
    {
        var messages = new List<string>();
        Debug.logMessageReceived += (text, _, _) => messages.Add(text);
        _host.engine.Add(new Broken());
        var good = _host.engine.Add(new Counter());
        _host.RunFrames(250, Time.fixedDeltaTime);
        Assert.Equal(250, good.Steps);
        // Broken throws in each of the 250 steps, but just the 1st, 10th and 100th errors are
        // logged.
        Assert.Equal(["Exception: broken", "Exception: broken (10 times so far)", "Exception: broken (100 times so far)"], messages);
    }

    [Fact]
    public void FailingListenerDoesntStopOtherListeners()
    {
        var loadedScenes = new List<string>();
        SceneManager.Register("Place", static () => throw new Exception("broken"));
        // Added before the intact listener, which is reached only if this exception is contained.
        SceneManager.sceneLoaded += static (_, _) => throw new Exception("broken, too");
        SceneManager.sceneLoaded += (scene, _) => loadedScenes.Add(scene.name);
        SceneManager.LoadScene("Place");
        _host.RunFrames(2);
        Assert.Equal(["Place"], loadedScenes);
    }

    [Fact]
    public void BodyAtExtremePositionDoesntBreakPhysics()
    {
        var good = AddBody(Vector3.zero);
        // This is close to the largest float, about 3.4e38, so squaring such a coordinate
        // overflows to infinity.
        AddBody(new Vector3(0, 3e38f, 3e38f)).gameObject.AddComponent<HingeJoint>();
        _host.Run(1);
        Assert.InRange(good.position.y, -12, -8);
    }

    private static Rigidbody AddBody(Vector3 position)
    {
        var created = new GameObject("body");
        created.transform.position = position;
        created.AddComponent<SphereCollider>();
        return created.AddComponent<Rigidbody>();
    }

    private sealed class Broken : EngineModule
    {
        protected internal override void FixedStep() => throw new Exception("broken");
    }

    private sealed class Counter : EngineModule
    {
        public int Steps { get; private set; }

        protected internal override void FixedStep() => Steps++;
    }
}
