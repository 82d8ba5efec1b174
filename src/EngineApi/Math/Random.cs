namespace EngineApi;

/// <summary>The random numbers that the whole game shares. With the same seed, a run can be repeated.</summary>
public static class Random
{
    private static readonly RandomStream Shared = new(System.Random.Shared.Next());

    /// <summary>Store it to continue from the same point later.</summary>
    public static RandomState state
    {
        get => Shared.state;
        set => Shared.state = value;
    }

    /// <inheritdoc cref="RandomStream.value"/>
    public static float value => Shared.value;

    /// <inheritdoc cref="RandomStream.insideUnitCircle"/>
    public static Vector2 insideUnitCircle => Shared.insideUnitCircle;

    /// <inheritdoc cref="RandomStream.insideUnitSphere"/>
    public static Vector3 insideUnitSphere => Shared.insideUnitSphere;

    /// <inheritdoc cref="RandomStream.onUnitSphere"/>
    public static Vector3 onUnitSphere => Shared.onUnitSphere;

    /// <inheritdoc cref="RandomStream.rotation"/>
    public static Quaternion rotation => Shared.rotation;

    public static void InitState(int seed) => Shared.InitState(seed);

    /// <inheritdoc cref="RandomStream.Range(int, int)"/>
    public static int Range(int minInclusive, int maxExclusive) => Shared.Range(minInclusive, maxExclusive);

    /// <inheritdoc cref="RandomStream.Range(float, float)"/>
    public static float Range(float minInclusive, float maxInclusive) => Shared.Range(minInclusive, maxInclusive);
}
