namespace EngineApi;

/// <summary>
/// How a surface gets its colour: a content file with a GLSL function <c>vec4 paint(vec2 uv, vec4 color)</c>, whose colour is
/// given to the light afterwards (or is final, on sprites and in the user interface). It may read <c>mainTexture</c>,
/// <c>worldPosition</c>, <c>worldNormal</c>, <c>time</c> and uniforms of its own, which are set on the material.
/// </summary>
public sealed class Shader : Object
{
    /// <summary>Picture times colour, as on all things without a shader of their own.</summary>
    public static Shader standard { get; } = new("vec4 paint(vec2 uv, vec4 color) { return texture(mainTexture, uv) * color; }") { name = "Standard" };

    /// <summary>The standard one where there is no picture.</summary>
    internal static Shader plain { get; } = new("vec4 paint(vec2 uv, vec4 color) { return color; }") { name = "Plain" };

    public Shader(string source) => (this.source, isMoving) = (source, source.Contains("time"));

    public string source { get; }

    /// <summary>What they read as time. It begins anew now and then, since they count in floats; never where <c>sin(time * 3)</c> would jump.</summary>
    internal static float clock => (float)(Time.time % (Math.Tau * 500));

    /// <summary>Whether it looks different from one moment to the next.</summary>
    internal bool isMoving { get; }

    internal Dictionary<ShaderVariant, ShaderProgram> programs { get; } = [];

    /// <summary>It didn't compile, which was logged.</summary>
    internal bool isBroken { get; set; }

    /// <summary>By content path, "shaders/water.glsl". Null when there is none.</summary>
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
