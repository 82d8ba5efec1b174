namespace EngineApi;

/// <summary>Draws the scene. Without a window it only keeps the books, and every question but "how does it look" is answered.</summary>
public sealed class RenderModule : EngineModule
{
    private readonly List<Camera> _cameras = [];
    private readonly List<IDrawnInOrder> _loose = [];
    private readonly DrawList _list = new();
    private Painter? _painter;

    static RenderModule()
    {
        Assets.Register(Texture2D.FromFile);
        Assets.Register<Texture>(Assets.Load<Texture2D>);
        Assets.Register(Sprite.FromText);
        Assets.Register(Font.FromFile);
    }

    internal static RenderModule current => Engine.current.Get<RenderModule>();

    internal List<Camera> cameras
    {
        get
        {
            // Few, and nearly always in order already.
            for (var i = 1; i < _cameras.Count; i++)
            {
                for (var at = i; at > 0 && _cameras[at - 1].depth > _cameras[at].depth; at--)
                {
                    (_cameras[at - 1], _cameras[at]) = (_cameras[at], _cameras[at - 1]);
                }
            }
            return _cameras;
        }
    }

    /// <summary>Makes a canvas or the like part of the picture.</summary>
    public void Add(IDrawnInOrder loose) => _loose.Add(loose);

    public void Remove(IDrawnInOrder loose) => _loose.Remove(loose);

    internal void Add(Camera camera) => _cameras.Add(camera);

    internal void Remove(Camera camera) => _cameras.Remove(camera);

    internal void Render(Camera camera)
    {
        if (Gl.isReady)
        {
            (_painter ??= new Painter()).Draw(camera, _loose, _list);
        }
    }

    protected internal override void BeginFrame() => GlyphAtlas.MakeRoom();

    protected internal override void Draw()
    {
        foreach (var camera in cameras)
        {
            Render(camera);
        }
        (_painter ??= new Painter()).DrawOverlays(_loose, _list);
    }

    public override void Dispose()
    {
        _painter?.Dispose();
        Assets.ClearCache();
        Font.ClearCache();
    }
}
