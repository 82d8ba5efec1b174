using BitOperations = System.Numerics.BitOperations;

namespace EngineApi;

/// <summary>The state of a <see cref="RandomStream"/>.</summary>
public readonly record struct RandomState(uint a, uint b, uint c, uint d);

/// <summary>
/// A separate sequence of random numbers. A seed gives the same sequence on every computer,
/// which is why nothing here uses sines or logarithms: their last digits differ between systems.
/// </summary>
public sealed class RandomStream
{
    private uint _a, _b, _c, _d;

    public RandomStream(int seed) => InitState(seed);

    /// <summary>Store it to continue from the same point later.</summary>
    public RandomState state
    {
        get => new(_a, _b, _c, _d);
        // The generator can't leave the all-zero state.
        set => (_a, _b, _c, _d) = value == default ? (1, 0, 0, 0) : (value.a, value.b, value.c, value.d);
    }

    /// <summary>0 to just below 1.</summary>
    public float value => (Next() >> 8) / 16777216f;

    public Vector2 insideUnitCircle
    {
        get
        {
            while (true)
            {
                var point = new Vector2(value * 2 - 1, value * 2 - 1);
                if (point.sqrMagnitude <= 1) return point;
            }
        }
    }

    public Vector3 insideUnitSphere
    {
        get
        {
            while (true)
            {
                var point = new Vector3(value * 2 - 1, value * 2 - 1, value * 2 - 1);
                if (point.sqrMagnitude <= 1) return point;
            }
        }
    }

    /// <summary>Any direction, all equally likely.</summary>
    public Vector3 onUnitSphere
    {
        get
        {
            var point = insideUnitCircle;
            var sqr = point.sqrMagnitude;
            var spread = 2 * MathF.Sqrt(1 - sqr);
            return new(point.x * spread, point.y * spread, 1 - 2 * sqr);
        }
    }

    /// <summary>Any rotation, all equally likely.</summary>
    public Quaternion rotation
    {
        get
        {
            var (first, second) = (insideUnitCircle, insideUnitCircle);
            second = second.normalized * MathF.Sqrt(1 - first.sqrMagnitude);
            return new Quaternion(first.x, first.y, second.x, second.y).normalized;
        }
    }

    public void InitState(int seed)
    {
        // Neighboring seeds must not give similar sequences, so the seed is mixed first.
        var mix = (ulong)(uint)seed;
        var (low, high) = (SplitMix64(ref mix), SplitMix64(ref mix));
        state = new((uint)low, (uint)(low >> 32), (uint)high, (uint)(high >> 32));
    }

    /// <summary>An integer from min to just below max; min if there is none between.</summary>
    public int Range(int minInclusive, int maxExclusive)
    {
        if (maxExclusive <= minInclusive) return minInclusive;
        var count = (uint)((long)maxExclusive - minInclusive);
        return (int)(minInclusive + (long)((ulong)Next() * count >> 32));
    }

    /// <summary>A number from min to max, both included.</summary>
    public float Range(float minInclusive, float maxInclusive) =>
        Mathf.Lerp(minInclusive, maxInclusive, (Next() >> 8) / 16777215f);

    // xoshiro128**
    private uint Next()
    {
        var result = BitOperations.RotateLeft(_b * 5, 7) * 9;
        var shifted = _b << 9;
        _c ^= _a;
        _d ^= _b;
        _b ^= _c;
        _a ^= _d;
        _c ^= shifted;
        _d = BitOperations.RotateLeft(_d, 11);
        return result;
    }

    // splitmix64
    private static ulong SplitMix64(ref ulong mix)
    {
        var z = mix += 0x9E3779B97F4A7C15;
        z = (z ^ z >> 30) * 0xBF58476D1CE4E5B9;
        z = (z ^ z >> 27) * 0x94D049BB133111EB;
        return z ^ z >> 31;
    }
}
