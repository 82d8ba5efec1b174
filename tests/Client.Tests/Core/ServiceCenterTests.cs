/*
 * Tests the service framework: ServiceCenter runs the services that installers on its object
 * create, async tasks run one after another, and byte storage divides blocks into regions. Clock
 * and Steps are small probes that count what the framework calls. A service can be looked up while
 * its center exists and is terminated with it.
 */
using Google.Protobuf.WellKnownTypes;
using ViviZoz.Framework;
using ViviZoz.Service.ByteStorage;

namespace Client.Tests.Core;

public sealed class ServiceCenterTests : GameTestWithLongFrames
{
    [Fact]
    public void ServicesFollowCenterLifecycle()
    {
        // The second round shows that a new center can start after the first was destroyed.
        for (var round = 0; round < 2; round++)
        {
            var holder = new GameObject("Services", typeof(ServiceCenter), typeof(ByteStorageInstaller), typeof(ClockInstaller));
            Game.RunFrames();
            var clock = (Clock)ServiceCenter.GetService("clock")!;
            Assert.Equal(0, clock.Pulses);
            Game.RunFrames(3);
            // Three frames give two pulses, as the first of them doesn't pulse the clock yet.
            Assert.Equal(2, clock.Pulses);
            Assert.Single(((ByteStorage)ServiceCenter.GetService<IByteStorage>()!).blocks);
            Assert.Empty(holder.GetComponents<ServiceInstaller>());
            Object.DestroyImmediate(holder);
            Assert.True(clock.HasEnded);
            Assert.Throws<InvalidOperationException>(() => ServiceCenter.GetService("clock"));
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TasksRunSequentially(bool onThread)
    {
        var center = new GameObject("Services").AddComponent<ServiceCenter>();
        center.UseMultithreading = onThread;
        object? reported = null;
        var first = new Steps(3) { CanRunOnThread = onThread, Handler = static _ => "first" };
        // Start is called on the end of the chain but begins with the first task. The second
        // handler reads the first one's result from its own task.
        first.Then(new Steps(1) { Handler = task => reported = task.Result }).Start(center);
        Assert.True(SpinWait.SpinUntil(() => { Game.RunFrames(); return reported is not null; }, 60_000));
        Assert.Equal("first", reported);
    }

    [Fact]
    public void ByteRegionsStoreMessagesThatFit()
    {
        using var block = new ByteBlock();
        var region = block.header!;
        // The message takes 99 bytes: 97 characters, a tag and a length. A limit of 50 is too
        // small for it.
        var text = new StringValue { Value = new string('x', 97) };
        Assert.Throws<ArgumentOutOfRangeException>(() => ByteConverter.ProtoBufToByteArray(text, region, 50));
        Assert.True(ByteConverter.ProtoBufToByteArray(text, region, 1000));
        // The region is cut to 128 bytes, and the rest becomes the next region: 128 + 65408 =
        // 65536.
        Assert.Equal((99, 128, 128, 65408), (region.size, region.total, region.next!.Offset, region.next.total));
        region.Submit();
        Assert.Equal(128, region.total);
        Assert.Equal(text, ByteConverter.ByteArrayToProtoBuf<StringValue>(region, 0, region.size));
        // A region's size can't exceed its total of 128.
        Assert.Throws<ArgumentOutOfRangeException>(() => region.SetSize(129));
    }

    private sealed class Steps(int count) : AsyncTask
    {
        private int _remaining = count;

        /// <summary>
        /// Reading this has a side effect: Steps(3) is done at the third read, so look at it just
        /// where a step is meant.
        /// </summary>
        public override bool IsDone => --_remaining <= 0;
    }

    private sealed class ClockInstaller : ServiceInstaller<Clock>
    {
        protected override IService Create() => new Clock();
    }

    private sealed class Clock : IService
    {
        public int Pulses { get; private set; }

        public bool HasEnded { get; private set; }

        public string Id => "clock";

        public void Run(IServiceRunner runner) => runner.Ready();

        public void Pulse(float delta) => Pulses++;

        public void Terminate() => HasEnded = true;
    }
}
