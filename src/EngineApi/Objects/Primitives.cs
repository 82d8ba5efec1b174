namespace EngineApi;

/// <summary>Ready-made shapes with a collider, for tests, tools and scripts.</summary>
internal static class Primitives
{
    public static GameObject Create(PrimitiveType type) => new(type.ToString());
}
