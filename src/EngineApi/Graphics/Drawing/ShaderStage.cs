namespace EngineApi;

/// <summary>What kind of geometry a shader is used on.</summary>
internal enum ShaderStage
{
    /// <summary>Loose triangles of a <see cref="DrawList"/>.</summary>
    Flat,

    /// <summary>Meshes and shapes in the light.</summary>
    Solid,
}
