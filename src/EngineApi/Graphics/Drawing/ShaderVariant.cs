namespace EngineApi;

/// <summary>What a shader has to do in one place; what it needn't do costs nothing. The names are switches in the sources.</summary>
[Flags]
internal enum ShaderVariant
{
    /// <summary>Loose triangles of a <see cref="DrawList"/>.</summary>
    Flat = 0,

    /// <summary>Meshes and shapes in the light.</summary>
    SOLID = 1,

    /// <summary>With a rim of another colour along the top.</summary>
    TRIM = 2,

    /// <summary>With soft edges of shadows.</summary>
    SOFT = 4,

    /// <summary>Loose triangles without a material: a picture times a colour, the least that a pixel can cost.</summary>
    BARE = 8,
}
