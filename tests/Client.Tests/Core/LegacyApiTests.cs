/*
 * Exercises the classes of Client.Core.Legacy through their public calls: timers, deferred
 * disposal, creation by name, binary messages, events, background work, input frames, bounds,
 * cached text files and member access by name. Timers and background results depend on frames, so
 * those tests advance the game with Game.RunFrames and then look at what the callbacks recorded.
 * Several of the classes are reached through a shared ins instance, so the event and file tests
 * clean up what they leave there. TestObject is the common probe and records disposal and received
 * events.
 */
using Client.Core;
using Client.Core.Legacy;
using Timer = Client.Core.Legacy.Timer;

namespace Client.Tests.Core;

public sealed class LegacyApiTests : GameTestWithLongFrames
{
    [Fact]
    public void QueuedTimerRepeatsAsRequested()
    {
        var queue = new TimerQueue();
        var (twice, endless, timed) = (0, 0, 0);
        queue.AddTimerMS(0.05f, () => twice++, 2);
        queue.AddTimerMSI(0, () => endless++, -1);
        // At 0.25 s a frame, 0.5 s have passed at i = 1 and the timer still hasn't fired; it fires
        // at i = 2, after 0.75 s. A timer is therefore due when more than its delay has passed,
        // not exactly at it.
        queue.AddTimer(0.5f, () => timed++, 1);
        for (var i = 0; i < 10; i++)
        {
            Game.RunFrames(1, 0.25f);
            queue.TickMS();
            queue.Tick();
            Assert.Equal(i < 2 ? 0 : 1, timed);
        }
        Assert.Equal((2, 10), (twice, endless));
    }

    [Fact]
    public void LazyDisposeInvalidatesImmediately()
    {
        var testObject = new TestObject();
        testObject.LazyDispose();
        // The second call must be harmless. The object counts as invalid from the first call,
        // while OnDispose waits until the pool is cleared.
        testObject.LazyDispose();
        Assert.True(testObject.IsInValid() && !testObject.Disposed);

        AutoReleasePool.ins.Clear();
        Assert.True(testObject.Disposed);
    }

    [Fact]
    public void CreatesOnlyRegisteredClassesByName()
    {
        ClassFactory.Add<TestObject>();
        ClassFactory.Add<MMStream>();
        Assert.IsType<TestObject>(RoObject.Create("TestObject"));
        Assert.IsType<Timer>(RoObject.Create("Timer"));
        // Asking for a Timer under the name of another class gives null without logging an error,
        // which is why Errors holds two entries and not three.
        Assert.Null(RoObject.Create<Timer>("TestObject"));
        // Being registered isn't enough: MMStream is known by name but doesn't derive from
        // RoObject, so it is refused with an error of its own.
        Assert.Null(RoObject.Create("MMStream"));
        Assert.Null(Utils.Create("Process"));
        Assert.Equal(["class MMStream not the subclass of RoObject", "UnKnown type:Process"], Errors);
    }

    [Fact]
    public void LegacyMessageKeepsValuesExceptVectorX()
    {
        using var inner = new MMStream();
        inner.WriteInt16(5);
        using var sent = new MStream(9);
        sent.Write(1.5f).Write("é").Write(new Vector3(7, 8, 9)).Write(Quaternion.identity).Write(inner);

        using var received = new MStream(sent.ToArray()!);
        // The getters consume the message, so they have to run in the order of the writes, and
        // reading one twice gives different values.
        Assert.Equal((9, 1.5f, "é"), (received.Type, received.Float, received.String));
        Assert.Equal((new Vector3(0, 8, 9), Quaternion.identity), (received.Vector3, received.Quaternion));
        // The nested stream arrives as its length, 2, followed by its bytes. The Int16 5 is stored
        // low byte first, hence 5 and then 0, after which nothing is left to read.
        Assert.Equal((2, 5, 0, false), (received.Int, received.Byte, received.Byte, received.Readable));

        // A thousand more ints make the message too long, which ToArray reports by returning null
        // instead of throwing.
        for (var i = 0; i < 1000; i++)
        {
            sent.Write(i);
        }
        Assert.Null(sent.ToArray());
    }

    [Fact]
    public void EventsReachOnlyTheirListeners()
    {
        new GameObject("Pump").AddComponent<Client.Core.Legacy.EventSystem>();
        var (events, testObject) = (EventDispatcher.ins, new TestObject());
        events.AddEventListener(testObject, "a");
        // The object is now registered twice for "a", yet "a 1" must arrive a single time.
        events.AddEventListenerOnce(testObject, "a");
        events.AddEventListener(testObject, Client.Core.Legacy.Events.ID_EXIT);
        events.PostEventOnce("a", 1);
        // This second PostEventOnce doesn't get through, but the plain PostEvent of the same name
        // after it does. The value 4 is lost because the listener has been removed by then.
        events.PostEventOnce("a", 2);
        events.PostEvent("a", 3);
        events.RemoveEventListener(testObject, "a");
        events.PostEvent("a", 4);
        // Destroying the component's object is what sends ID_EXIT. It carries no user data, so the
        // recorded text "17 " ends in a space.
        Object.DestroyImmediate(Client.Core.Legacy.EventSystem.ins!.gameObject);
        Assert.Equal(["a 1", "a 3", "17 "], testObject.Received);
        Assert.Throws<ArgumentOutOfRangeException>(() => events.PostEvent(1000, null));
        EventDispatcher.DestroyInstance();
    }

    [Fact]
    public void QueueReturnsResultsAndSurvivesFailures()
    {
        new GameObject("Pump").AddComponent<Client.Core.Legacy.EventSystem>();
        using var queue = AsyncQueue.Create();
        List<(object?, int)> results = [];
        queue.Enqueue(static () => throw new InvalidOperationException("no"), null);
        queue.Enqueue(static () => 1, null);
        queue.Enqueue(static () => 2, result => results.Add((result, Environment.CurrentManagedThreadId)));
        // The callback is expected on the test's own thread, so the wait has to run frames there
        // instead of blocking. The time limit turns a lost result into a failure instead of a
        // hang.
        Assert.True(SpinWait.SpinUntil(() => { Game.RunFrames(); return results.Count > 0; }, 60_000));
        Assert.Equal([(2, Environment.CurrentManagedThreadId)], results);
        Assert.Contains(Errors, static error => error.Contains("no", StringComparison.Ordinal));
    }

    /// <summary>
    /// Keys such as no and x aren't uploaded, and left:1:2 becomes dir:-1. A missing opt is written
    /// as 0, whereas opt:-1 is left out.
    /// </summary>
    [Theory]
    [InlineData("no:5,dir:1,x:3,left", "dir:1,opt:0,")]
    [InlineData("left:1:2,jump:1,opt:-1,", "dir:-1,jump:1,")]
    public void ParsesAndWritesInputFrame(string text, string upload) => Assert.Equal(upload, FrameData.CreateWithJson(text).toUploadJson(true));

    [Fact]
    public void FlatBoundsContainPointsAndIntersectRays()
    {
        // The first two numbers are the center, so the box spans 1 to 3 in x and 0 to 2 in y. The
        // ray from x = 0 meets it at x = 1; the distance is 1 although the direction has length 3,
        // so it is measured in units of space.
        var box = BoundsImpl.Create(2, 1, 2, 2);
        Assert.True(box.Contains(2.5f, 1.5f) && !box.Contains(4, 1) && box.IntersectRayImpl(RayImpl.Create(0, 1, 3, 0), out var distance) && distance == 1);
        Assert.Equal(box, BoundsImpl.Create(2, 1, 0, 2, 2, 0.1f));
    }

    [Fact]
    public void ReadsTextFileByLineAndCachesIt()
    {
        var folder = Directory.CreateTempSubdirectory();
        Directory.CreateDirectory($"{folder}/Resources");
        File.WriteAllText($"{folder}/Resources/tips.txt", "one\ntwo\n");
        ContentFiles.SetRoots(folder.FullName);
        try
        {
            var tips = FileCache.ins.GetFiles("tips.txt", true)!;
            // Tuple items are evaluated from left to right, so the calls step through the file and
            // get null at its end. GetString joins the lines without their breaks.
            Assert.Equal(("one", "two", null, "onetwo"), (tips.GetNextLine(), tips.GetNextLine(), tips.GetNextLine(), tips.GetString()));
            folder.Delete(true);
            // The file is gone from disk, so this answer comes from the cache, and reading starts
            // again at the first line.
            Assert.Equal("one", FileCache.ins.GetFiles("tips.txt", true)!.GetNextLine());
            Assert.Null(FileCache.ins.GetFiles("other.txt", true));
            Assert.StartsWith("open file error ", Assert.Single(Errors));
        }
        finally
        {
            // The cache and the content roots are shared, so both are reset even if an assertion
            // fails.
            FileCache.ins.Clear();
            ContentFiles.SetRoots(ContentFiles.FindBasePath());
        }
    }

    [Fact]
    public void AccessesMembersByName()
    {
        var testObject = new TestObject();
        // The setter of Disposed is private, so this also covers access to members that aren't
        // public.
        TypeAccessWrapper.SetProperty(testObject, "Disposed", true);
        Assert.True(TypeAccessWrapper.GetProperty<bool>(testObject, "Disposed"));
        Assert.False(TypeAccessWrapper.CallFunc<bool>(testObject, "IsValid") && TypeAccessWrapper.CallFunc<bool>(testObject, "IsInValid"));

        var type = new TypeAccessWrapper(typeof(Math));
        // Math.Max has many overloads; the delegate type selects the one for two ints.
        Assert.Equal(3, type.CallStaticMethod("Max", typeof(Func<int, int, int>), 2, 3));
        Assert.Equal(Math.PI, type.GetStaticProperty("PI"));
        // The wrapper was made from a type and has no object to read an instance property from.
        Assert.Throws<InvalidOperationException>(() => type.GetProperty("PI"));
    }

    private sealed class TestObject : RoObject
    {
        public List<string> Received { get; } = [];

        public override void OnEvent(string type, object? userData) => Received.Add($"{type} {userData}");

        public override void OnEvent(int type, object? userData) => Received.Add($"{type} {userData}");

        public bool Disposed { get; private set; }

        public override void OnDispose() => Disposed = true;
    }
}
