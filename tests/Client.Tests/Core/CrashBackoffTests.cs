/*
 * Simulates crash after crash, using up all skipped starts in between, to check how many starts
 * each crash costs.
 */
using Client.Core;

namespace Client.Tests.Core;

public sealed class CrashBackoffTests
{
    [Fact]
    public void BackoffDoublesPerCrashAndIsLongestAfterFreeze()
    {
        var backoff = default(CrashBackoff);
        List<int> skippedStarts = [];
        // Unlimited doubling would overflow an int within 40 crashes, so the last value also
        // proves the cap of 8.
        for (var i = 0; i < 40; i++)
        {
            backoff = backoff.AddCrash();
            skippedStarts.Add(backoff.StartsToSkip);
            while (backoff.ShouldSkip)
            {
                backoff = backoff.SkipStart();
            }
        }
        Assert.Equal([1, 2, 4, 8, 8], skippedStarts[..5]);
        Assert.Equal(8, skippedStarts[^1]);
        Assert.Equal(8, default(CrashBackoff).AddCrash(hasFrozen: true).StartsToSkip);
    }
}
