namespace EngineApi;

/// <summary>The look of a surface: a color, a texture and, if needed, a shader with its values.</summary>
public sealed class Material : Object
{
    internal const int DefaultQueue = 3000;

    private readonly Dictionary<string, Vector4> _values = [];
    private readonly Dictionary<string, Texture?> _textures = [];

    public Material()
        : this(Shader.standard)
    {
    }

    public Material(Shader shader) => this.shader = shader;

    public Material(Material source)
    {
        name = source.name;
        shader = source.shader;
        color = source.color;
        mainTexture = source.mainTexture;
        mainTextureOffset = source.mainTextureOffset;
        mainTextureScale = source.mainTextureScale;
        blend = source.blend;
        transparent = source.transparent;
        lit = source.lit;
        renderQueue = source.renderQueue;
        stencil = source.stencil;
        _values = new(source._values);
        _textures = new(source._textures);
    }

    internal static Material additive { get; } = new() { name = "Additive", blend = BlendMode.Additive };

    public Shader shader { get; set; }

    public Color color { get; set; } = Color.white;

    public Texture? mainTexture { get; set; }

    public Vector2 mainTextureOffset { get; set; }

    public Vector2 mainTextureScale { get; set; } = Vector2.one;

    public BlendMode blend { get; set; }

    /// <summary>Set it if the texture has transparent parts; otherwise meshes (<see cref="LitRenderer"/>) also hide what is behind them.</summary>
    public bool transparent { get; set; }

    /// <summary>False for surfaces that shine by themselves and get no shadows. Only meshes are lit.</summary>
    public bool lit { get; set; } = true;

    /// <summary>Has no effect on meshes.</summary>
    public StencilState? stencil { get; set; }

    /// <summary>Objects of the same sorting order are drawn in the order of these numbers. Has no effect on meshes.</summary>
    public int renderQueue { get; set; } = DefaultQueue;

    internal IReadOnlyDictionary<string, Vector4> values => _values;

    internal IReadOnlyDictionary<string, Texture?> textures => _textures;

    /// <summary>Whether it neither has values for its shader nor shifts or scales its texture: then it shares draw calls, even if the colors differ.</summary>
    internal bool isBatchable => _values.Count == 0 && _textures.Count == 0 && mainTextureOffset == default && mainTextureScale == Vector2.one;

    public void SetFloat(string name, float value) => _values[name] = new(value, 0, 0, 0);

    public void SetInt(string name, int value) => SetFloat(name, value);

    public void SetVector(string name, Vector4 value) => _values[name] = value;

    public void SetColor(string name, Color value) => _values[name] = value;

    public void SetTexture(string name, Texture? value) => _textures[name] = value;

    /// <summary>
    /// Moves one of the shader's own textures, as <see cref="mainTextureOffset"/> moves the main one: the shader gets scale and offset in a
    /// <c>vec4</c> that is named like the texture, with <c>Place</c> at the end.
    /// </summary>
    public void SetTextureOffset(string name, Vector2 value) => SetTextureTransform(name, GetTextureScale(name), value);

    public void SetTextureScale(string name, Vector2 value) => SetTextureTransform(name, value, GetTextureOffset(name));

    public Vector2 GetTextureOffset(string name) => _values.TryGetValue(name + "Place", out var scaleOffset) ? new(scaleOffset.z, scaleOffset.w) : Vector2.zero;

    public Vector2 GetTextureScale(string name) => _values.TryGetValue(name + "Place", out var scaleOffset) ? new(scaleOffset.x, scaleOffset.y) : Vector2.one;

    public float GetFloat(string name) => _values.GetValueOrDefault(name).x;

    public int GetInt(string name) => (int)GetFloat(name);

    public Vector4 GetVector(string name) => _values.GetValueOrDefault(name);

    public Color GetColor(string name) => _values.GetValueOrDefault(name);

    public Texture? GetTexture(string name) => _textures.GetValueOrDefault(name);

    public bool HasProperty(string name) => _values.ContainsKey(name) || _textures.ContainsKey(name);

    /// <summary>Adds everything that affects its appearance to the hash; for animated shaders that includes the time.</summary>
    internal void AddToHash(ref HashCode hash)
    {
        hash.Add((shader, shader.isAnimated ? Shader.clock : 0, color, blend, lit, stencil));
        hash.Add((mainTextureOffset, mainTextureScale));
        mainTexture?.AddToHash(ref hash);
        foreach (var (name, value) in _values)
        {
            hash.Add((name, value));
        }
        foreach (var (name, texture) in _textures)
        {
            hash.Add(name);
            texture?.AddToHash(ref hash);
        }
    }

    private void SetTextureTransform(string name, Vector2 scale, Vector2 offset) => _values[name + "Place"] = new(scale.x, scale.y, offset.x, offset.y);
}

/// <summary>How a surface mixes with what is behind it.</summary>
public enum BlendMode
{
    /// <summary>Covers the background as far as it is opaque.</summary>
    Normal = 0,

    /// <summary>Adds its light: fire, beams, glows.</summary>
    Additive = 1,
}
