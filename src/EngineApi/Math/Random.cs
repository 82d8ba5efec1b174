namespace EngineApi;

/// <summary>The random numbers that the whole game shares. With the same seed, a run can be repeated.</summary>
public static class Random
{
    private static readonly RandomStream s_shared = new(System.Random.Shared.Next());

    /// <summary>Store it to continue from the same point later.</summary>
    public static RandomState state
    {
        get => s_shared.state;
        set => s_shared.state = value;
    }

    /// <inheritdoc cref="RandomStream.value"/>
    public static float value => s_shared.value;

    /// <inheritdoc cref="RandomStream.insideUnitCircle"/>
    public static Vector2 insideUnitCircle => s_shared.insideUnitCircle;

    /// <inheritdoc cref="RandomStream.insideUnitSphere"/>
    public static Vector3 insideUnitSphere => s_shared.insideUnitSphere;

    /// <inheritdoc cref="RandomStream.onUnitSphere"/>
    public static Vector3 onUnitSphere => s_shared.onUnitSphere;

    /// <inheritdoc cref="RandomStream.rotation"/>
    public static Quaternion rotation => s_shared.rotation;

    public static void InitState(int seed) => s_shared.InitState(seed);

    /// <inheritdoc cref="RandomStream.Range(int, int)"/>
    public static int Range(int minInclusive, int maxExclusive) => s_shared.Range(minInclusive, maxExclusive);

    /// <inheritdoc cref="RandomStream.Range(float, float)"/>
    public static float Range(float minInclusive, float maxInclusive) => s_shared.Range(minInclusive, maxInclusive);
}
