namespace EngineApi;

/// <summary>Draws the scene. Without a window it only keeps the books, and every question but "how does it look" is answered.</summary>
public sealed class RenderModule : EngineModule
{
    private readonly List<Camera> _cameras = [];
    private Painter? _painter;

    static RenderModule()
    {
        Assets.Register(Texture2D.FromFile);
        Assets.Register<Texture>(Assets.Load<Texture2D>);
        Assets.Register(Sprite.FromText);
        Assets.Register(Font.FromFile);
    }

    private Painter painter => _painter ??= new Painter();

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

    internal List<Renderer> renderers { get; } = [];

    internal List<IDrawnInOrder> drawnInOrder { get; } = [];

    internal List<Light> lights { get; } = [];

    /// <summary>Makes a canvas or the like part of the picture.</summary>
    public void Add(IDrawnInOrder loose) => drawnInOrder.Add(loose);

    public void Remove(IDrawnInOrder loose) => drawnInOrder.Remove(loose);

    internal void Add(Camera camera) => _cameras.Add(camera);

    internal void Remove(Camera camera) => _cameras.Remove(camera);

    internal void Add(Renderer renderer)
    {
        renderer.place = renderers.Count;
        renderers.Add(renderer);
    }

    internal void Remove(Renderer renderer)
    {
        var last = renderers[^1];
        (renderers[renderer.place], last.place) = (last, renderer.place);
        renderers.RemoveAt(renderers.Count - 1);
    }

    internal void Render(Camera camera)
    {
        if (Gl.isReady)
        {
            painter.Draw(camera, this);
        }
    }

    protected internal override void BeginFrame() => GlyphAtlas.MakeRoom();

    protected internal override void Draw()
    {
        painter.BeginWindow();
        foreach (var camera in cameras)
        {
            Render(camera);
        }
        painter.FinishWindow();
        painter.DrawOverlays(this);
    }

    public override void Dispose()
    {
        _painter?.Dispose();
        Assets.ClearCache();
        Font.ClearCache();
    }
}
