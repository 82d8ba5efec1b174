/*
 * Checks how build files, the rules of the running match and the device classes determine the
 * configuration. The last two are static state, which Dispose resets after each test so that it
 * can't leak into others.
 */
using Client.Data;

namespace Client.Tests.Core;

public sealed class DevConfigTests : IDisposable
{
    public void Dispose()
    {
        MatchSetup.Running = null;
        DevConfig.MemoryUseageType = MemoryUseageType.Normal;
        DevConfig.CpuUseageType = CpuUseageType.Normal;
    }

    [Theory]
    [InlineData(null, 3, 0, "")]
    [InlineData("abc", 0, 0, "abc")]
    [InlineData("4\n", 4, 4, "4")]
    public void BuildFilesSetPlatformChannelAndVersion(string? text, int platform, int channel, string version)
    {
        // Every file that BuildInfo reads has the same text here. Without text the platform is 3,
        // but with text that isn't a number it is 0; the line break is trimmed.
        var build = new BuildInfo(_ => text);
        Assert.Equal((platform, channel, version), (build.ServerPlatform, build.Channel, build.Version));
    }

    [Fact]
    public void RoomRaceRulesOverrideDefaults()
    {
        Assert.Equal((120f, 5), (DevConfig.ParkourMaxRoundTime, DevConfig.ParkourRoundNum));
        MatchSetup.Running = new MatchSetup().WithRules(new GamingParkourSettings(90, EnableRevivePoint: true, ReviveTime: 1, RoomOpen: true, RoundNum: 3));
        Assert.Equal((90f, 3), (DevConfig.ParkourMaxRoundTime, DevConfig.ParkourRoundNum));
    }

    [Fact]
    public void DeviceCanBeInLowestAndHighestClassAtOnce()
    {
        DevConfig.MemoryUseageType = MemoryUseageType.Tie;
        DevConfig.CpuUseageType = CpuUseageType.Full;
        // Either of the two settings is enough for each property, so opposite settings satisfy
        // both.
        Assert.True(DevConfig.MemoryOrCpuUseageTypeIsTie && DevConfigExtras.MemoryOrCpuUseageTypeIsFull);
    }
}
