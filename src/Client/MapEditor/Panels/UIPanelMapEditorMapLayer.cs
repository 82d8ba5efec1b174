using Client.Maps;

namespace Client.MapEditor;

/// <summary>The layers of the map, from the farthest to the nearest.</summary>
public sealed class UIPanelMapEditorMapLayer : EditorPanel
{
    private readonly List<UIPanelLayerItem> _rows = [];

    private static EditorLayerMgr Layers => EditorLayerMgr.ins;

    protected override void Awake()
    {
        OnClick("Top/btnClose", static () => MapEditorUIMgr.ins?.ClosePanel<UIPanelMapEditorMapLayer>());
        OnClick("Mid/btnAddBackDec", Layers.CreateBackDecLayer);
        OnClick("Mid/btnAddTerrain", Layers.CreateTerrainLayer);
        OnClick("Mid/btnAddForeDec", Layers.CreateForeDecLayer);
        Layers.Changed += Refresh;
        Refresh();
    }

    protected override void OnDestroy() => Layers.Changed -= Refresh;

    private void Refresh()
    {
        var used = Enumerable.Range(1, LayerMgr.MAX_LAYER_COUNT).Where(Layers.IsUsed).ToArray();
        while (_rows.Count < used.Length && MapObjects.MapLoader.ins?.LoadEditorV1("LayerItem") is { } template)
        {
            _rows.Add(Instantiate(template, transform.Find("Mid/List/Viewport/Content")).GetComponent<UIPanelLayerItem>()!);
        }
        for (var i = 0; i < _rows.Count; i++)
        {
            _rows[i].gameObject.SetActive(i < used.Length);
            if (i < used.Length)
            {
                _rows[i].InitData(Layers.GetLayerDataByIndex(used[i])!);
            }
        }
    }
}
