using Client.Cameras;
using Client.Core;
using Client.Data;
using Client.Presentation;
using EngineApi.Lua;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>
/// The root of the scripts' screens: opens, closes and destroys panels by name. Its object is the canvas; the children of the child "Root" are
/// the layers, numbered from the lowest.
/// </summary>
public sealed class UIMgr : SceneSingleton<UIMgr>
{
    /// <summary>The size that screens are designed for; the canvas is never smaller.</summary>
    public static readonly Vector2 DesignSize = new(1136, 640);

    private const string TemplatePath = "UI/Root.template";

    /// <summary>The newest panel of each name, open or closed.</summary>
    private readonly Dictionary<string, UILuaPanel?> _panels = [];
    private readonly PanelStack _stack = new();
    private GameObject? _mapCaptureCache;

    /// <summary>A panel was shown again: the next Update sorts the stack.</summary>
    private bool _isUnsorted;

    /// <summary>Effects within panels, by the ids of their objects.</summary>
    public Dictionary<int, UIParticleHelper> particleDict { get; } = [];

    /// <summary>The open panels, the last in the hierarchy first.</summary>
    public List<UILuaPanel> activePanelLst => _stack.OpenPanels;

    public RectTransform? UICanvas { get; private set; }

    /// <summary>0 without a main camera.</summary>
    public int MainCameraCullingMask => SceneCameraCtrl.ins?.MainCamera is { } camera ? camera.cullingMask : 0;

    /// <summary>Creates the UI if there is none yet.</summary>
    public static UIMgr EnsureInstance()
    {
        if (ins is null)
        {
            EngineApi.Template.Load(TemplatePath).Instantiate().name = "UI";
        }
        return ins!;
    }

    /// <summary>Shows a panel, and creates it if necessary.</summary>
    /// <param name="sort">The number of its layer.</param>
    public void ShowOrCreatePanel(string? name, int sort)
    {
        DestroyItemTips(name);
        if (string.IsNullOrEmpty(name))
        {
            return;
        }
        if (Find(name) is { } known)
        {
            known.gameObject.SetActive(true);
            known.OnShow();
            _isUnsorted = true;
            return;
        }
        Create(name, sort);
    }

    /// <summary>Always creates a new panel and returns its table; the name then refers to the newest panel.</summary>
    public LuaTable? CreatePanelManual(string name, int sort)
    {
        DestroyItemTips(name);
        return Create(name, sort)?.GetLuaTable();
    }

    /// <summary>False when there is no such panel.</summary>
    public bool ClosePanel(string name)
    {
        DestroyItemTips(name);
        if (Find(name) is not { } panel)
        {
            return false;
        }
        panel.OnClose();
        panel.gameObject.SetActive(false);
        RefreshPanelZDepth();
        return true;
    }

    /// <summary>False when there is no such panel.</summary>
    public bool DestroyPanel(string name)
    {
        DestroyItemTips(name);
        if (Find(name) is not { } panel)
        {
            return false;
        }
        // The object exists until the end of the frame, but must not cover others, and showing the panel again creates a new one.
        _panels.Remove(name);
        panel.gameObject.SetActive(false);
        Destroy(panel.gameObject);
        RefreshPanelZDepth();
        return true;
    }

    /// <summary>Sorts all open panels again.</summary>
    public void RefreshPanelZDepth()
    {
        _stack.Sort();
        _isUnsorted = false;
        PopUp.InvalidateOrder();
        foreach (var effect in particleDict.Values)
        {
            if (effect != null)
            {
                effect.RefreshSortingOrder();
            }
        }
    }

    public Vector2 GetCanvasSize() => UICanvas == null ? DesignSize : UICanvas.rect.size;

    /// <summary>Creates the empty object that scripts expect for the preview images of maps.</summary>
    public void LazyCheckMapCaptureCache()
    {
        if (_mapCaptureCache == null)
        {
            _mapCaptureCache = new GameObject("MapCaptureCache");
            _mapCaptureCache.transform.SetParent(transform, false);
        }
    }

    protected override void Awake()
    {
        DontDestroyOnLoad(gameObject);
        base.Awake();
        UICanvas = transform as RectTransform;
        UISounds.Source = GetComponent<AudioSource>();
        if (transform.Find("Root") is { } layers)
        {
            _stack.Layers.AddRange(layers.Cast<Transform>());
        }
    }

    protected override void Start() => LazyCheckMapCaptureCache();

    protected override void Update()
    {
        Timers.ins.Update();
        if (_isUnsorted)
        {
            RefreshPanelZDepth();
        }
    }

    protected override void OnDestroy()
    {
        Destroy(_mapCaptureCache);
        base.OnDestroy();
        foreach (var layer in _stack.Layers)
        {
            foreach (var panel in layer.Cast<Transform>().ToArray())
            {
                DestroyImmediate(panel.gameObject);
            }
        }
    }

    /// <summary>Closes small pop-ups before a panel is opened or closed by name. Panels in <see cref="AreaClick.IgnorePanels"/> leave them open.</summary>
    private static void DestroyItemTips(string? panel)
    {
        if (!string.IsNullOrEmpty(panel) && !AreaClick.IgnorePanels.Contains(panel))
        {
            AreaClick.ClearScreen();
        }
    }

    private UILuaPanel? Find(string name) => _panels.GetValueOrDefault(name).Alive();

    private UILuaPanel? Create(string name, int sort)
    {
        var made = UIResourcesLoader.ins?.LoadPanel(name, instantiate: true);
        if (made == null)
        {
            Debug.LogError("UIMgr faild to load panel" + name);
            return null;
        }
        var canvas = made.FetchComponent<Canvas>();
        made.FetchComponent<GraphicRaycaster>();
        PanelStack.SetObjectLayer(made.transform, ConstLayers.UI);
        var panel = made.GetComponent<UILuaPanel>();
        if (_stack.GetLayer(sort) is { } layer)
        {
            made.transform.SetParent(layer, false);
            (canvas.overrideSorting, canvas.sortingLayerID) = (true, 0);
            if (panel != null && panel.showOrder != 0)
            {
                canvas.sortingOrder = panel.showOrder;
            }
            PanelStack.InsertNewest(layer);
        }
        if (panel != null)
        {
            made.FetchComponent<PopUp>().onCloseRequested = () => CloseByBackKey(panel);
        }
        else
        {
            Debug.LogError("UIMgr UILuaPanel Not-Found:" + name);
        }
        _panels[name] = panel;
        RefreshPanelZDepth();
        return panel;
    }

    /// <summary>Handles the Escape key, with the sound of a close button. The script's Back returns false if it closed nothing.</summary>
    private static bool CloseByBackKey(UILuaPanel panel)
    {
        if (panel.GetLuaTable() is not { IsAlive: true } table)
        {
            return false;
        }
        using var back = table.Get<LuaFunction>("Back");
        // A closing panel consumes further presses, but ignores them.
        if (back is not null && !table.Get<bool>("is_closing") && back.TryCall(out object? result, table) && result is not false)
        {
            UISounds.Play("ui_back");
        }
        return back is not null;
    }
}
