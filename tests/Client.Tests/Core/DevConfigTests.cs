using Client.Data;

namespace Client.Tests.Core;

public sealed class DevConfigTests : IDisposable
{
    public void Dispose()
    {
        DevConfig.RoomParkourRules = null;
        DevConfig.MemoryUseageType = MemoryUseageType.Normal;
        DevConfig.CpuUseageType = CpuUseageType.Normal;
    }

    [Fact]
    public void ABuildThatDoesNotTellIsOneForTheDevelopers()
    {
        Assert.Equal((3, 0, ""), (DevConfig._ServerPlatform, DevConfig._DownloadSources, DevConfig.__VERSION__));
        Assert.True(DevConfig.DebugCheckTestCase1);
    }

    [Fact]
    public void ARoomsParkourRulesWin()
    {
        Assert.Equal((120f, 5), (DevConfig.ParkourMaxRoundTime, DevConfig.ParkourRoundNum));
        DevConfig.RoomParkourRules = new ParkourRules(90, 3);
        Assert.Equal((90f, 3), (DevConfig.ParkourMaxRoundTime, DevConfig.ParkourRoundNum));
    }

    [Fact]
    public void ADeviceCanBeWeakAndStrongAtOnce()
    {
        DevConfig.MemoryUseageType = MemoryUseageType.Tie;
        DevConfig.CpuUseageType = CpuUseageType.Full;
        Assert.True(DevConfig.MemoryOrCpuUseageTypeIsTie && DevConfig.MemoryOrCpuUseageTypeIsFull);
    }
}
