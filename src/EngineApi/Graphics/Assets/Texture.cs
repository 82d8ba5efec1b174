namespace EngineApi;

/// <summary>The base of all textures. Their origin is the lower left corner.</summary>
public abstract class Texture : Object
{
    private FilterMode _filterMode = FilterMode.Bilinear;
    private TextureWrapMode _wrapMode = TextureWrapMode.Clamp;

    public int width { get; private protected set; }

    public int height { get; private protected set; }

    public Vector2 texelSize => new(1f / width, 1f / height);

    public FilterMode filterMode
    {
        get => _filterMode;
        set
        {
            _filterMode = value;
            samplingChanged = true;
        }
    }

    public TextureWrapMode wrapMode
    {
        get => _wrapMode;
        set
        {
            _wrapMode = value;
            samplingChanged = true;
        }
    }

    private protected bool samplingChanged { get; set; } = true;

    /// <summary>Increases whenever the content changes.</summary>
    private protected int version { get; set; }

    /// <summary>Adds everything that affects its appearance to the hash.</summary>
    internal void AddToHash(ref HashCode hash) => hash.Add((this, version, filterMode, wrapMode, isDestroyed));

    /// <summary>Uploads changes and returns OpenGL's name for the texture. Only with a window.</summary>
    internal abstract uint EnsureReady();
}

public enum FilterMode
{
    Point = 0,
    Bilinear = 1,
    Trilinear = 2,
}

public enum TextureWrapMode
{
    Repeat = 0,
    Clamp = 1,
    Mirror = 2,
}
