using EngineApi.EventSystems;
using EngineApi.UI;

namespace EngineApi;

/// <summary>
/// Draws the user interface below its object. A nested canvas caches its own mesh: put one around elements that change all the time, and the rest
/// needn't be rebuilt with them.
/// </summary>
[RequireComponent(typeof(RectTransform))]
public sealed class Canvas : Behaviour, ISortedDrawable
{
    private readonly CanvasMesh _mesh;
    private RenderMode _renderMode;
    private float _scaleFactor = 1;
    private bool _overrideSorting;
    private int _sortingOrder;
    private bool _pixelPerfect;
    private (Vector2 Position, Vector2 Size, Vector3 Scale)? _originalTransform;

    /// <summary>The camera's position when the canvas was last fitted to it.</summary>
    private Vector3 _fittedCameraPosition;

    public Canvas() => _mesh = new CanvasMesh(this);

    /// <summary>Raised before the canvases are laid out and drawn: the last chance for changes to appear in this frame.</summary>
    public static event Action? willRenderCanvases;

    /// <summary>Increases whenever objects may have moved to another canvas.</summary>
    internal static int treeVersion { get; private set; }

    public RenderMode renderMode
    {
        get => isRootCanvas ? _renderMode : rootCanvas!._renderMode;
        set
        {
            _renderMode = value;
            ApplyRenderMode();
        }
    }

    public bool isRootCanvas => parentCanvas == null;

    public Canvas? rootCanvas
    {
        get
        {
            var root = this;
            while (root.parentCanvas is { } parent)
            {
                root = parent;
            }
            return root;
        }
    }

    /// <summary>The root canvas's area on the screen, in pixels; in world space only its size, in units.</summary>
    public Rect pixelRect
    {
        get
        {
            var root = rootCanvas!;
            if (root._renderMode == RenderMode.WorldSpace)
            {
                var size = root.rectTransform.rectSize;
                return new Rect(Vector2.zero, size);
            }
            return root._renderMode == RenderMode.ScreenSpaceCamera && root.worldCamera != null
                ? root.worldCamera.pixelRect
                : new Rect(0, 0, Screen.width, Screen.height);
        }
    }

    /// <summary>Pixels for each unit of the user interface; a <see cref="CanvasScaler"/> sets it.</summary>
    public float scaleFactor
    {
        get => rootCanvas!._scaleFactor;
        set
        {
            if (_scaleFactor != value && value > 0)
            {
                _scaleFactor = value;
                ApplyRenderMode();
                RedrawAll();
            }
        }
    }

    /// <summary>A sprite with this many pixels per unit takes one unit of the user interface for each of its pixels.</summary>
    public float referencePixelsPerUnit
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                foreach (var graphic in gameObject.GetComponentsInChildren<Graphic>())
                {
                    graphic.SetAllDirty();
                }
            }
        }
    } = 100;

    public bool overridePixelPerfect
    {
        get;
        set
        {
            field = value;
            RedrawAll();
        }
    }

    /// <summary>Snaps edges to whole pixels.</summary>
    public bool pixelPerfect
    {
        get => isRootCanvas || overridePixelPerfect ? _pixelPerfect : parentCanvas!.pixelPerfect;
        set
        {
            _pixelPerfect = value;
            RedrawAll();
        }
    }

    /// <summary>Its distance from the camera in <see cref="RenderMode.ScreenSpaceCamera"/>.</summary>
    public float planeDistance { get; set; } = 100;

    /// <summary>The root canvas's index among all root canvases, by sorting layer and order.</summary>
    public int renderOrder => UIModule.current?.GetDrawOrder(rootCanvas!) ?? 0;

    /// <summary>Sorts a nested canvas by its own order, instead of drawing it as a part of the parent canvas.</summary>
    public bool overrideSorting
    {
        get => _overrideSorting;
        set
        {
            _overrideSorting = value;
            parentCanvas?.SetDirty();
        }
    }

    public int sortingOrder
    {
        get => hasOwnSorting ? _sortingOrder : parentCanvas!.sortingOrder;
        set => _sortingOrder = value;
    }

    /// <summary>Has no effect: there is only one window.</summary>
    public int targetDisplay { get; set; }

    public int sortingLayerID { get; set; }

    /// <summary>The same as <see cref="sortingLayerID"/>.</summary>
    public int cachedSortingLayerValue => sortingLayerID;

    public string sortingLayerName
    {
        get => SortingLayer.IDToName(sortingLayerID);
        set => sortingLayerID = SortingLayer.NameToID(value);
    }

    /// <summary>Has no effect.</summary>
    public AdditionalCanvasShaderChannels additionalShaderChannels { get; set; }

    /// <summary>The camera that the canvas is fitted to; in world space, the one that pointer rays start from.</summary>
    public Camera? worldCamera { get; set; }

    /// <summary>Has no effect.</summary>
    public float normalizedSortingGridSize { get; set; } = 0.1f;

    internal RectTransform rectTransform => (RectTransform)transform;

    internal CanvasMesh canvasMesh => _mesh;

    /// <summary>The canvas that this one is nested in.</summary>
    internal Canvas? parentCanvas => (transform.parent as RectTransform)?.canvas;

    /// <summary>Whether it is sorted by its own order, not drawn as a part of the parent canvas.</summary>
    internal bool hasOwnSorting => _overrideSorting || isRootCanvas;

    /// <summary>The camera that pointer rays start from; null if the canvas's positions are screen pixels.</summary>
    internal Camera? eventCamera
    {
        get
        {
            var root = rootCanvas!;
            return root._renderMode switch
            {
                RenderMode.ScreenSpaceOverlay => null,
                RenderMode.ScreenSpaceCamera => root.worldCamera,
                _ => root.worldCamera != null ? root.worldCamera : Camera.main,
            };
        }
    }

    bool ISortedDrawable.isOverlay => IsOverlay;

    Camera? ISortedDrawable.camera => rootCanvas is { _renderMode: RenderMode.ScreenSpaceCamera } root ? root.worldCamera : null;

    int ISortedDrawable.layer => gameObject.layer;

    Vector3 ISortedDrawable.position => transform.position;

    /// <summary>A camera that moves in physics steps is drawn between its last two positions. The canvas moves with it, or would lag behind.</summary>
    private Matrix4x4 RenderMatrix => _renderMode == RenderMode.ScreenSpaceCamera && !IsOverlay
        ? Matrix4x4.Translate(worldCamera!.transform.position - _fittedCameraPosition) * transform.worldMatrix
        : transform.worldMatrix;

    private bool IsOverlay => rootCanvas is { _renderMode: RenderMode.ScreenSpaceOverlay } or { _renderMode: RenderMode.ScreenSpaceCamera, worldCamera: null };

    /// <summary>Brings layout and meshes of all canvases up to date now.</summary>
    public static void ForceUpdateCanvases() => UIModule.current?.Refresh();

    public static Material GetDefaultCanvasMaterial() => Graphic.defaultGraphicMaterial;

    /// <summary>Textures with separate alpha don't exist here, so this is the default material.</summary>
    public static Material GetETC1SupportedCanvasMaterial() => Graphic.defaultGraphicMaterial;

    void ISortedDrawable.Draw(DrawList list)
    {
        if (hasOwnSorting && EventSystem.isObjectHidden?.Invoke(gameObject) != true)
        {
            _mesh.Draw(list, rootCanvas!.RenderMatrix);
        }
    }

    internal static void IncrementTreeVersion() => treeVersion++;

    internal static void RaiseWillRender() => SafeInvoker.CallAll(willRenderCanvases);

    internal static void ClearListeners() => willRenderCanvases = null;

    internal void SetDirty() => _mesh.isDirty = true;

    /// <summary>Gives a root canvas the size and position that its render mode requires.</summary>
    internal void ApplyRenderMode()
    {
        var rect = rectTransform;
        // Scripts may set undefined modes, which count as WorldSpace.
        if (!isRootCanvas || _renderMode is not (RenderMode.ScreenSpaceOverlay or RenderMode.ScreenSpaceCamera))
        {
            if (_originalTransform is { } original)
            {
                // It was fitted to the screen before: it gets its original layout back.
                _originalTransform = null;
                (rect.anchoredPosition, rect.sizeDelta, rect.localScale) = original;
            }
            return;
        }
        if (!gameObject.activeInHierarchy)
        {
            return;
        }
        _originalTransform ??= (rect.anchoredPosition, rect.sizeDelta, rect.localScale);
        var pixels = pixelRect;
        var scale = _scaleFactor;
        var (canvasPosition, canvasRotation) = ((Vector3)pixels.center, Quaternion.identity);
        if (!IsOverlay)
        {
            var cameraTransform = worldCamera!.transform;
            _fittedCameraPosition = cameraTransform.position;
            canvasPosition = _fittedCameraPosition + cameraTransform.forward * planeDistance;
            canvasRotation = cameraTransform.rotation;
            var height = worldCamera.ViewportToWorldPoint(new Vector3(0.5f, 1, planeDistance))
                - worldCamera.ViewportToWorldPoint(new Vector3(0.5f, 0, planeDistance));
            scale *= height.magnitude / pixels.height;
        }
        var size = pixels.size / _scaleFactor;
        if (rect.sizeDelta.x != size.x || rect.sizeDelta.y != size.y)
        {
            rect.sizeDelta = size;
        }
        if (rect.localScale.x != scale)
        {
            rect.localScale = new Vector3(scale, scale, scale);
        }
        if (!rect.position.Equals(canvasPosition))
        {
            rect.position = canvasPosition;
        }
        if (!rect.localRotation.Equals(canvasRotation))
        {
            rect.rotation = canvasRotation;
        }
    }

    private protected override void OnActivated()
    {
        IncrementTreeVersion();
        UIModule.current?.Add(this);
        parentCanvas?.SetDirty();
        ApplyRenderMode();
        RedrawAll();
    }

    private protected override void OnDeactivated()
    {
        IncrementTreeVersion();
        UIModule.current?.Remove(this);
        parentCanvas?.SetDirty();
    }

    // The scale and pixelPerfect affect all meshes: text is rasterized for one scale, and edges are snapped to pixels.
    private void RedrawAll()
    {
        var graphics = ListPool<Graphic>.Rent();
        gameObject.GetComponentsInChildren(false, graphics);
        foreach (var graphic in graphics)
        {
            graphic.SetVerticesDirty();
        }
        ListPool<Graphic>.Return(graphics);
        SetDirty();
    }
}
