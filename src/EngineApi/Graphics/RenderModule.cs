namespace EngineApi;

/// <summary>Draws the scene. Without a window it only keeps the lists of its objects and moves particles, so that everything else still works.</summary>
public sealed class RenderModule : EngineModule
{
    private readonly List<Camera> _cameras = [];
    private Painter? _painter;

    /// <summary>Reused by <see cref="CountBatches"/>.</summary>
    private readonly (VisibleObjects Visible, MeshBatches Batches) _countBuffers = (new(), new());
    private int _lastSeed;

    static RenderModule()
    {
        Assets.Register(Texture2D.FromFile);
        Assets.Register<Texture>(Assets.Load<Texture2D>);
        Assets.Register(Sprite.FromText);
        Assets.Register(Font.FromFile);
        Assets.Register(MaterialFile.Load);
        Assets.Register(path => ContentFiles.ReadText(path) is { } source ? new Shader(source) { name = path } : null);
        TemplateValues.Register(Gradient.Parse);
        TemplateValues.Register(text => FloatRange.Parse(text));
    }

    private Painter Painter => _painter ??= new Painter();

    internal static RenderModule current => Engine.current.Get<RenderModule>();

    internal List<Camera> cameras
    {
        get
        {
            // Insertion sort: cameras are few, and nearly always in order.
            for (var i = 1; i < _cameras.Count; i++)
            {
                for (var index = i; index > 0 && _cameras[index - 1].depth > _cameras[index].depth; index--)
                {
                    (_cameras[index - 1], _cameras[index]) = (_cameras[index], _cameras[index - 1]);
                }
            }
            return _cameras;
        }
    }

    internal List<Renderer> renderers { get; } = [];

    internal List<ISortedDrawable> sortedDrawables { get; } = [];

    internal List<Light> lights { get; } = [];

    /// <summary>
    /// The pool of meshes for limbs and other soft tubes, by their number of points. Afterimages need many: up to ten figures a second for each character,
    /// with six tubes each.
    /// </summary>
    internal Dictionary<int, Stack<HoseMesh>> hoseMeshPool { get; } = [];

    /// <summary>Registers a canvas or similar object to be drawn.</summary>
    public void Add(ISortedDrawable drawable) => sortedDrawables.Add(drawable);

    public void Remove(ISortedDrawable drawable) => sortedDrawables.Remove(drawable);

    /// <summary>Returns a different seed at each call, but the same ones in each run.</summary>
    internal int NextSeed() => ++_lastSeed;

    internal void Add(Camera camera) => _cameras.Add(camera);

    internal void Remove(Camera camera) => _cameras.Remove(camera);

    /// <summary>The number of groups of meshes that the camera sees: each takes one draw call, or a few.</summary>
    public int CountBatches(Camera camera)
    {
        var view = new CameraView(camera);
        var count = 0;
        _countBuffers.Visible.Collect(view, this);
        foreach (var depthRange in _countBuffers.Visible.slices)
        {
            _countBuffers.Visible.BatchMeshes(depthRange, view, _countBuffers.Batches);
            count += _countBuffers.Batches.batches.Count;
        }
        return count;
    }

    internal void Add(Renderer renderer)
    {
        renderer.slot = renderers.Count;
        renderers.Add(renderer);
    }

    internal void Remove(Renderer renderer)
    {
        var last = renderers[^1];
        (renderers[renderer.slot], last.slot) = (last, renderer.slot);
        renderers.RemoveAt(renderers.Count - 1);
    }

    internal void Render(Camera camera)
    {
        if (Gl.isReady)
        {
            Painter.Draw(camera, this);
        }
    }

    protected internal override void BeginFrame()
    {
        GlyphAtlas.FreeSpace();
        SystemFonts.UseInstalledFonts(mustWait: false);
        Gl.DeletePending();
    }

    protected internal override void BeforeDraw()
    {
        // Works even if a renderer removes itself and others from the list.
        for (var i = renderers.Count - 1; i >= 0; i--)
        {
            if (i < renderers.Count && renderers[i] is IAnimatedRenderer animatedRenderer)
            {
                animatedRenderer.Tick(Time.deltaTime);
            }
        }
    }

    protected internal override void Draw()
    {
        Painter.DrawWindow(this);
        Painter.DrawOverlays(this);
    }

    public override void Dispose()
    {
        _painter?.Dispose();
        Assets.ClearCache();
    }
}
