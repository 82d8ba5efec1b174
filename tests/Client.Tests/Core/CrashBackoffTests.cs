using Client.Core;

namespace Client.Tests.Core;

public sealed class CrashBackoffTests
{
    [Fact]
    public void BackoffGrowsWithEachCrashUpToALimit()
    {
        var backoff = default(CrashBackoff);
        List<int> rests = [];
        for (var i = 0; i < 40; i++)
        {
            backoff = backoff.Add();
            rests.Add(backoff.StartsToSkip);
            while (backoff.ShouldSkip)
            {
                backoff = backoff.SkipStart();
            }
        }
        Assert.Equal([1, 2, 4, 8, 8], rests[..5]);
        Assert.Equal(8, rests[^1]);
        Assert.Equal(8, default(CrashBackoff).Add(hasFrozen: true).StartsToSkip);
    }
}
