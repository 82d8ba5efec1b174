/*
 * Connects the panel's buttons to the layer manager, whose change event makes the row list refresh
 * itself.
 */
namespace Client.MapEditor;

/// <summary>The layers of the map, from the farthest to the nearest.</summary>
public sealed class UIPanelMapEditorMapLayer : EditorPanel
{
    private LayerRows _rows = null!;

    private static EditorLayerMgr Layers => EditorLayerMgr.ins;

    protected override void Awake()
    {
        _rows = new LayerRows(transform.Find("Mid/List/Viewport/Content")!, Layers.DeleteLayer);
        OnClick("Top/btnClose", static () => MapEditorUIMgr.ins?.ClosePanel<UIPanelMapEditorMapLayer>());
        OnClick("Mid/btnAddBackDec", Layers.CreateBackDecLayer);
        OnClick("Mid/btnAddTerrain", Layers.CreateTerrainLayer);
        OnClick("Mid/btnAddForeDec", Layers.CreateForeDecLayer);
        Layers.Changed += _rows.Refresh;
        // The event reports only later changes, so the first rows are filled in here.
        _rows.Refresh();
    }

    /// <summary>
    /// Works because _rows is assigned once: the delegate must have the same target to be removed.
    /// </summary>
    protected override void OnDestroy() => Layers.Changed -= _rows.Refresh;
}
