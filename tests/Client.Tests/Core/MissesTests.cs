/*
 * Checks that the rest after successive misses doubles from 1 up to a cap of 8, stays there
 * through forty misses, and starts at 8 when hasFrozen is set.
 */
using Client.Core;

namespace Client.Tests.Core;

public sealed class MissesTests
{
    [Fact]
    public void Each_miss_in_a_row_rests_longer_and_none_for_good()
    {
        var misses = default(Misses);
        List<int> rests = [];
        for (var i = 0; i < 40; i++)
        {
            misses = misses.Add();
            rests.Add(misses.Rest);
            while (misses.IsResting)
            {
                misses = misses.Wait();
            }
        }
        Assert.Equal([1, 2, 4, 8, 8], rests[..5]);
        Assert.Equal(8, rests[^1]);
        Assert.Equal(8, default(Misses).Add(hasFrozen: true).Rest);
    }
}
