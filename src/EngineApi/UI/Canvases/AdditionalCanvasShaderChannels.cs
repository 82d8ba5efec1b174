namespace EngineApi;

/// <summary>Vertex data that scripts can request for a canvas. It has no effect: shaders only get position, color and texture coordinates.</summary>
[Flags]
public enum AdditionalCanvasShaderChannels
{
    None = 0,
    TexCoord1 = 1,
    TexCoord2 = 2,
    TexCoord3 = 4,
    Normal = 8,
    Tangent = 16,
}
