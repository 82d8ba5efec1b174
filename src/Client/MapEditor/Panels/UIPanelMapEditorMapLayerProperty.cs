using Client.Core;
using Client.Maps;
using EngineApi.UI;

namespace Client.MapEditor;

/// <summary>Sets the parallax of the edited layer: how much its scenery seems to move when the camera does. Distant scenery moves less.</summary>
public sealed class UIPanelMapEditorMapLayerProperty : EditorPanel
{
    private InputField HorizontalField => Get<InputField>("Mid/input_Xspeed")!;

    private InputField VerticalField => Get<InputField>("Mid/input_Yspeed")!;

    private MapEditorStroageData.MapLayerData? _layer;

    private static MapEditorStroageData.MapLayerData? EditedLayer => EditorLayerMgr.ins.GetLayerDataByIndex(EditorLayerMgr.ins.curEditLayer);

    public void Init()
    {
        _layer = EditedLayer;
        if (_layer is { } layer)
        {
            Write(HorizontalField, layer.moveFactorX);
            Write(VerticalField, layer.moveFactorY);
        }
    }

    protected override void Awake()
    {
        OnClick("Top/btnClose", static () => MapEditorUIMgr.ins?.ClosePanel<UIPanelMapEditorMapLayerProperty>());
        OnClick("Top/btnSave", Save);
        EditorLayerMgr.ins.Changed += OnLayersChanged;
    }

    protected override void OnDestroy() => EditorLayerMgr.ins.Changed -= OnLayersChanged;

    /// <summary>Shows the layer that is edited now, or closes for ground, which has no parallax.</summary>
    private void OnLayersChanged()
    {
        if (EditorLayerMgr.IsTerrainLayer(EditorLayerMgr.ins.curEditLayer))
        {
            gameObject.SetActive(false);
        }
        else if (EditedLayer != _layer)
        {
            Init();
        }
    }

    /// <summary>An empty field means 1, as its hint says.</summary>
    private static float ReadFactor(InputField field, float? before) => ReadNumber(field, field.text.Length > 0 ? before ?? 1 : 1);

    private void Save()
    {
        var (x, y) = (ReadFactor(HorizontalField, _layer?.moveFactorX), ReadFactor(VerticalField, _layer?.moveFactorY));
        if (x > 1 || y > 1)
        {
            UIPopMsg.Show("数值不能超过1");
            return;
        }
        // Text that isn't a number was replaced by the old value, so there may be nothing to save.
        if ((x, y) != (_layer?.moveFactorX, _layer?.moveFactorY))
        {
            EditorLayerMgr.ins.SetMoveFactor(x, y);
            UIPopMsg.Show("保存成功!");
        }
    }
}
