namespace EngineApi;

/// <summary>
/// Calculates the color of a surface: a content file with a GLSL function <c>vec4 paint(vec2 uv, vec4 color)</c>, whose result is lit
/// afterwards (or is final, on sprites and in the user interface). It may read <c>mainTexture</c>,
/// <c>worldPosition</c>, <c>worldNormal</c>, <c>time</c> and uniforms of its own, which are set on the material.
/// </summary>
public sealed class Shader : Object
{
    /// <summary>Texture times color, for all materials without a shader of their own.</summary>
    public static Shader standard { get; } = new("vec4 paint(vec2 uv, vec4 color) { return texture(mainTexture, uv) * color; }") { name = "Standard" };

    /// <summary>The standard shader for materials without a texture.</summary>
    internal static Shader plain { get; } = new("vec4 paint(vec2 uv, vec4 color) { return color; }") { name = "Plain" };

    public Shader(string source) => (this.source, isAnimated) = (source, source.Contains("time"));

    public string source { get; }

    /// <summary>The time that shaders read. It restarts now and then to stay exact as a float, but never where <c>sin(time * 3)</c> would jump.</summary>
    internal static float clock => (float)(Time.time % (Math.Tau * 500));

    /// <summary>Whether its appearance changes with time.</summary>
    internal bool isAnimated { get; }

    internal Dictionary<ShaderVariant, ShaderProgram> programs { get; } = [];

    /// <summary>Whether it didn't compile, which was logged.</summary>
    internal bool isBroken { get; set; }

    /// <summary>Loads a shader by its content path, "Shaders/Custom/Ground.shader". Null if there is none.</summary>
    public static Shader? Find(string path) => ContentFiles.Exists(path) ? Assets.Load<Shader>(path) : null;

    protected override void OnDestroyed()
    {
        foreach (var program in programs.Values)
        {
            program.Dispose();
        }
        programs.Clear();
    }
}
