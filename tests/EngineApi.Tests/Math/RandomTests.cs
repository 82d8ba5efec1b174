/*
 * Checks the seeded generator for a fixed sequence, a restorable state and an even distribution.
 * The static Random must give the same integers as a RandomStream with the same seed.
 */
namespace EngineApi.Tests;

public class RandomTests
{
    [Fact]
    public void SeedGivesKnownSequence()
    {
        var stream = new RandomStream(42);
        Random.InitState(42);
        // ToArray draws the numbers once; a lazy query would draw new ones on each pass.
        var numbers = Enumerable.Range(0, 4).Select(_ => stream.Range(0, 1000)).ToArray();
        Assert.Equal(new[] { 413, 969, 3, 539 }, numbers);
        Assert.All(numbers, number => Assert.Equal(number, Random.Range(0, 1000)));

        var savedState = stream.state;
        var next = stream.rotation;
        stream.state = savedState;
        Assert.Equal(next, stream.rotation);
    }

    [Fact]
    public void IntegersAreUniform()
    {
        var stream = new RandomStream(1);
        var counts = new int[6];
        // Range excludes its upper end, so -3 to 2 map to the indexes 0 to 5, and a 3 would
        // overrun the array. About 1000 hits are expected for each.
        for (var i = 0; i < 6000; i++) counts[stream.Range(-3, 3) + 3]++;
        Assert.All(counts, count => Assert.InRange(count, 850, 1150));
        Assert.Equal(5, stream.Range(5, 5));
        // This span is 2^32 - 1, more than an int can hold.
        Assert.InRange(stream.Range(int.MinValue, int.MaxValue), int.MinValue, int.MaxValue - 1);
    }

    [Fact]
    public void DirectionsAndPointsAreUniform()
    {
        var stream = new RandomStream(1);
        var (directions, points, turned) = (Vector3.zero, Vector3.zero, Vector3.zero);
        const int count = 4000;
        for (var i = 0; i < count; i++)
        {
            var direction = stream.onUnitSphere;
            Assert.Equal(1, direction.magnitude, 1e-5f);
            directions += direction / count;
            points += stream.insideUnitSphere / count;
            turned += stream.rotation * Vector3.forward / count;
        }
        // Evenly spread unit vectors cancel out: the mean of 4000 has a length of about 1 /
        // sqrt(4000) = 0.016, well below the limit.
        Assert.All([directions, points, turned], mean => Assert.InRange(mean.magnitude, 0, 0.05f));
    }
}
