namespace EngineApi.Tests;

public sealed class LowMemoryDetectorTests
{
    /// <summary>Freeing memory takes a moment, and while memory stays full there is nothing more to free.</summary>
    [Fact]
    public void LowMemoryIsReportedOnceUntilItRecovers()
    {
        var detector = new LowMemoryDetector();
        double[] used = [0.94, 0.96, 0.99, 0.92, 0.96, 0.89, 0.94, 0.96];
        Assert.Equal([false, true, false, false, false, false, false, true], used.Select(detector.HasRunLow));
    }
}
