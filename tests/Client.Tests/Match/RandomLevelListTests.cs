/*
 * Checks that 20000 draws after Init(92) yield each level from 3 to 91 (3 + 89 - 1) and no other.
 */
using Client.Match;

namespace Client.Tests.Match;

public sealed class RandomLevelListTests
{
    [Fact]
    public void PicksEveryFightLevel()
    {
        RandomLevelList.Init(92);
        Assert.Equal(22400, RandomLevelList.total);
        var picked = Enumerable.Range(0, 20000).Select(static _ => RandomLevelList.GenRandom()).Distinct().Order();
        Assert.Equal(Enumerable.Range(3, 89), picked);
    }
}
