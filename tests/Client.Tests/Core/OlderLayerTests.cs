/*
 * Covers the timers, deferred disposal, creation by name and messages of Client.Core.Older.
 * Host.Step supplies the game time, and the queue is then ticked by hand. Errors collects what the
 * layer logs when it refuses a class.
 */
using Client.Core;
using Client.Core.Older;
using Timer = Client.Core.Older.Timer;

namespace Client.Tests.Core;

public sealed class OlderLayerTests : CoreTest
{
    [Fact]
    public void AQueuedTimerFiresAsOftenAsAsked()
    {
        var queue = new TimerQueue();
        var (steps, endless, timed) = (0, 0, 0);
        queue.AddTimerMS(0.05f, () => steps++, 2);
        queue.AddTimerMSI(0, () => endless++, -1);
        queue.AddTimer(0.5f, () => timed++, 1);
        for (var i = 0; i < 10; i++)
        {
            Host.Step(1, 0.25f);
            // Both ticks are needed: TickMS and Tick are separate calls, and the queue doesn't
            // advance by stepping the host alone.
            queue.TickMS();
            queue.Tick();
            Assert.Equal(i < 2 ? 0 : 1, timed);
        }
        Assert.Equal((2, 10), (steps, endless));
    }

    [Fact]
    public void ALazilyDisposedObjectIsInvalidAtOnceAndDisposedLater()
    {
        var thing = new Thing();
        thing.LazyDispose();
        thing.LazyDispose();
        // The object is invalid at once, but OnDispose runs when the pool is cleared.
        Assert.True(thing.IsInValid() && !thing.Disposed);

        AutoReleasePool.ins.Clear();
        Assert.True(thing.Disposed);
    }

    [Fact]
    public void OnlyRegisteredClassesAreMadeByName()
    {
        ClassRegistry.Add<Thing>();
        ClassRegistry.Add<MMStream>();
        Assert.IsType<Thing>(RoObject.Create("Thing"));
        Assert.Null(RoObject.Create<Timer>("Thing"));
        // MMStream is registered but isn't a RoObject, so it is refused with a different error
        // than the unknown name "Process".
        Assert.Null(RoObject.Create("MMStream"));
        Assert.Null(Utils.Create("Process"));
        Assert.Equal(["class MMStream not the subclass of RoObject", "UnKnown type:Process"], Errors);
    }

    [Fact]
    public void AnOlderMessageReadsBack()
    {
        using var inner = new MMStream();
        inner.WriteInt16(5);
        using var sent = new MStream(9);
        sent.Write(1.5f).Write("é").Write(new Vector3(7, 8, 9)).Write(Quaternion.identity).Write(inner);

        using var received = new MStream(sent.ToArray()!);
        Assert.Equal((9, 1.5f, "é"), (received.Type, received.Float, received.String));
        Assert.Equal((new Vector3(0, 8, 9), Quaternion.identity), (received.Vector3, received.Quaternion));
        // Reading follows the order of writing. The inner stream comes back as its length 2 and
        // the bytes 5 and 0, the Int16 with its low byte first.
        Assert.Equal((2, 5, 0, false), (received.Int, received.Byte, received.Byte, received.Readable));

        for (var i = 0; i < 1000; i++)
        {
            sent.Write(i);
        }
        // Past its size limit a message yields null, not an exception.
        Assert.Null(sent.ToArray());
    }

    private sealed class Thing : RoObject
    {
        public bool Disposed { get; private set; }

        public override void OnDispose() => Disposed = true;
    }
}
