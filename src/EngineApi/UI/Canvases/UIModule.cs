namespace EngineApi.UI;

/// <summary>Updates the layout, meshes and batches of all canvases, each only where something has changed.</summary>
public sealed class UIModule : EngineModule
{
    private readonly List<Canvas> _canvases = [];
    private readonly RebuildQueue _layout = new(CanvasUpdate.Prelayout, CanvasUpdate.PostLayout, static element => element.LayoutComplete());
    private readonly RebuildQueue _graphics = new(CanvasUpdate.PreRender, CanvasUpdate.LatePreRender, static element => element.GraphicUpdateComplete());

    private int _atlasVersion = Font.atlasVersion;

    static UIModule() => TemplateValues.Register(RectOffset.Parse);

    public UIModule() => current = this;

    /// <summary>Null only while no engine runs.</summary>
    internal static UIModule? current { get; private set; }

    internal ColorFades fades { get; } = new();

    internal TextFieldEventQueue textFieldEvents { get; } = new();

    internal List<Mask> masks { get; } = [];

    internal void Add(Canvas canvas)
    {
        _canvases.Add(canvas);
        Engine.current.Find<RenderModule>()?.Add(canvas);
    }

    internal void Remove(Canvas canvas)
    {
        _canvases.Remove(canvas);
        Engine.current.Find<RenderModule>()?.Remove(canvas);
    }

    /// <summary>Returns false if the element is queued already, as does <see cref="QueueGraphicRebuild"/>.</summary>
    internal bool QueueLayoutRebuild(ICanvasElement element) => _layout.Add(element);

    internal bool QueueGraphicRebuild(ICanvasElement element) => _graphics.Add(element);

    /// <summary>Whether any element that the plug-in created was visible in the last frame.</summary>
    internal bool HasVisibleElements(ScriptSandbox sandbox) => _canvases.Exists(canvas => canvas.canvasMesh.HasVisibleElements(sandbox));

    /// <summary>Canvases of the same order count in the order in which they were added.</summary>
    internal int GetDrawOrder(Canvas root) => _canvases.Where(static canvas => canvas.isRootCanvas)
        .OrderBy(static canvas => (canvas.sortingLayerID, canvas.sortingOrder)).ToList().IndexOf(root);

    internal void Refresh()
    {
        if (_atlasVersion != Font.atlasVersion)
        {
            _atlasVersion = Font.atlasVersion;
            foreach (var text in Object.FindObjectsOfType<Text>())
            {
                text.FontTextureChanged();
            }
        }
        Canvas.RaiseWillRender();
        FitCanvases();
        _layout.Run();
        _graphics.Run();
        RefreshCanvasMeshes();
        if (_graphics.hasQueued)
        {
            // Elements that have just become visible had no mesh yet.
            _graphics.Run();
            RefreshCanvasMeshes();
        }
        for (var i = 0; i < masks.Count; i++)
        {
            masks[i].UpdateMaskedMaterial();
        }
    }

    protected internal override void BeginFrame()
    {
        // The window may have been resized, and pointers need the new positions.
        FitCanvases();
        textFieldEvents.Fill();
    }

    protected internal override void AfterUpdate() => fades.Step();

    protected internal override void BeforeDraw() => Refresh();

    public override void Dispose()
    {
        Canvas.ClearListeners();
        current = null;
    }

    private void RefreshCanvasMeshes()
    {
        using var scriptTimeCharge = new ScriptTimeCharge();
        for (var i = 0; i < _canvases.Count; i++)
        {
            if (_canvases[i].isRootCanvas)
            {
                scriptTimeCharge.ChargeTo(_canvases[i].canvasMesh.chargedSandbox);
                _canvases[i].canvasMesh.Refresh();
            }
        }
    }

    private void FitCanvases()
    {
        for (var i = 0; i < _canvases.Count; i++)
        {
            if (_canvases[i].isRootCanvas)
            {
                _canvases[i].GetComponent<CanvasScaler>()?.Apply();
            }
            _canvases[i].ApplyRenderMode();
        }
    }
}
