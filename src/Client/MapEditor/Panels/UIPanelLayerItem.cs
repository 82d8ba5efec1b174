using Client.Core;
using Client.MapObjects;
using Client.Maps;
using EngineApi.UI;

namespace Client.MapEditor;

/// <summary>One layer in the list: choose, hide, move, delete.</summary>
public sealed class UIPanelLayerItem : EditorPanel
{
    private int _layer = -1;
    private Action<int>? _delete;

    private static EditorLayerMgr Layers => EditorLayerMgr.ins;

    /// <param name="delete">Called with the layer that the player wants to delete.</param>
    public void InitData(MapEditorStroageData.MapLayerData data, Action<int> delete)
    {
        (_layer, _delete) = (data.layerIndex, delete);
        // The first ground layer always stays: the editor creates it in each map that lacks it.
        Show("btnDelete", _layer != LayerMgr.TERRAIN_LAYER_INDEX);
        Show("Selected", _layer == Layers.curEditLayer);
        Get<Toggle>("toggleVisible")!.isOn = data.visible;
        var (kind, layersBefore) = EditorLayerMgr.IsTerrainLayer(_layer) ? ("地形层", 20)
            : _layer < LayerMgr.TERRAIN_LAYER_INDEX ? ("背景层", 0)
            : ("前景层", 40);
        Get<Text>("Name")!.text = $"{Language.Translate(kind)} {_layer - layersBefore}";
    }

    protected override void Awake()
    {
        GetComponent<Button>()!.onClick!.AddListener(() => Layers.SelectLayer(_layer));
        OnClick("btnDelete", () => _delete?.Invoke(_layer));
        OnClick("btnMoveUp", () => Move(Layers.GetUpLayerIndex(_layer)));
        OnClick("btnMoveDown", () => Move(Layers.GetDownLayerIndex(_layer)));
        Get<Toggle>("toggleVisible")!.onValueChanged!.AddListener(isOn =>
        {
            if (isOn)
            {
                Layers.ShowLayer(_layer);
            }
            else
            {
                Layers.HideLayer(_layer);
            }
        });
    }

    private void Move(int target)
    {
        if (target != -1)
        {
            EditorRuntime.SwapLayers(_layer, target);
        }
    }
}
