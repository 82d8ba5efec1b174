namespace EngineApi;

/// <summary>The features with which a shader is compiled; those left out cost nothing. The names are preprocessor symbols in the sources.</summary>
[Flags]
internal enum ShaderVariant
{
    /// <summary>Loose triangles of a <see cref="DrawList"/>.</summary>
    Flat = 0,

    /// <summary>Lit meshes and shapes.</summary>
    SOLID = 1,

    /// <summary>With a rim of another color along the top.</summary>
    TRIM = 2,

    /// <summary>With soft edges of shadows.</summary>
    SOFT = 4,

    /// <summary>Loose triangles without a material: texture times color, the cheapest shader.</summary>
    BARE = 8,
}
