namespace EngineApi;

/// <summary>The features with which a shader is compiled; those left out cost nothing. The names are preprocessor symbols in the sources.</summary>
[Flags]
internal enum ShaderVariant
{
    /// <summary>The triangles of a <see cref="DrawList"/>: sprites, lines, particles, text, the user interface.</summary>
    Flat = 0,

    /// <summary>Meshes, among them all rounded shapes.</summary>
    MESH = 1,

    /// <summary>With a rim of another color along the top.</summary>
    TRIM = 2,

    /// <summary>With soft-edged shadows.</summary>
    SOFT = 4,

    /// <summary>Like <see cref="Flat"/>, but without a material: texture times color, the cheapest shader.</summary>
    BARE = 8,
}
