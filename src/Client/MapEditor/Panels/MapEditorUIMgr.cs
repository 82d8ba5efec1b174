using Client.Core;
using Client.Ui;
using EngineApi.UI;

namespace Client.MapEditor;

/// <summary>Opens the editor's panels by the name of their class, on a canvas of their own, and finds them again.</summary>
public sealed class MapEditorUIMgr : SceneSingleton<MapEditorUIMgr>
{
    private const int DefaultLayer = 2;

    private readonly Dictionary<string, GameObject> _panels = [];

    /// <summary>Shows a panel, and creates it the first time, on one of the canvas's layers.</summary>
    public void ShowOrCreatePanel(string? name, int layer)
    {
        if (string.IsNullOrEmpty(name))
        {
            return;
        }
        if (Find(name) is { } existing)
        {
            existing.SetActive(true);
            if (layer == DefaultLayer)
            {
                existing.transform.SetAsLastSibling();
            }
            return;
        }
        if (UIResourcesLoader.ins?.LoadPanel(name, true) is not { } created)
        {
            Debug.LogError("UIMgr faild to load panel" + name);
            return;
        }
        var layers = transform.Find("Root");
        var count = layers == null ? 0 : layers.childCount;
        if (count > 0)
        {
            var defaultLayer = count > DefaultLayer ? DefaultLayer : 0;
            var parent = layers!.GetChild(layer >= 0 && layer < count ? layer : defaultLayer);
            created.transform.SetParent(parent, false);
        }
        _panels[name] = created;
        // The arrow keys belong to the map.
        foreach (var control in created.GetComponentsInChildren<Selectable>(true))
        {
            control.navigation = new Navigation { mode = Navigation.Mode.None };
        }
    }

    /// <summary>Always true, also when there is no such panel.</summary>
    public bool ShowPanel<T>(int layer = DefaultLayer) where T : Component
    {
        ShowOrCreatePanel(typeof(T).Name, layer);
        return true;
    }

    /// <summary>Null if there is no such panel. An existing one may be hidden.</summary>
    public T? GetPanel<T>() where T : Component => Find(typeof(T).Name)?.GetComponent<T>();

    public bool ClosePanel<T>() where T : Component => ClosePanel(typeof(T).Name);

    /// <summary>Hides a panel; false when there is none.</summary>
    public bool ClosePanel(string name)
    {
        Find(name)?.SetActive(false);
        return Find(name) is not null;
    }

    /// <summary>Closes the topmost panel that the player has opened; false if there is none.</summary>
    public bool CloseTopPanel()
    {
        var panel = transform.Find("Root")!.GetChild(DefaultLayer).Cast<Transform>().LastOrDefault(static child => child.gameObject.activeSelf);
        panel?.gameObject.SetActive(false);
        return panel is not null;
    }

    public bool DestroyPanel(string name)
    {
        if (!_panels.Remove(name, out var panel) || panel == null)
        {
            return false;
        }
        UIResourcesLoader.ins?.DestroyPanel(panel);
        return true;
    }

    protected override void Start()
    {
        MapEditorInputMgr.ins.SelectionChanged += ShowHandles;
        // The tools lie below the panels that players open, and the handles below the tools.
        ShowPanel<UIPanelMapEditor>(1);
        // After test play the same piece is still selected.
        ShowHandles(EditorSelection.activeGameObject);
    }

    protected override void OnDestroy()
    {
        MapEditorInputMgr.ins.SelectionChanged -= ShowHandles;
        base.OnDestroy();
    }

    private void ShowHandles(GameObject? piece)
    {
        if (piece == null)
        {
            ClosePanel<UIPanelMapEditorOperation>();
            return;
        }
        ShowPanel<UIPanelMapEditorOperation>(0);
        GetPanel<UIPanelMapEditorOperation>()?.InitData(piece.transform);
    }

    private GameObject? Find(string name) => _panels.GetValueOrDefault(name).Alive();
}
