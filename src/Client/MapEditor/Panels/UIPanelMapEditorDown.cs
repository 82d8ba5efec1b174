using Client.Core;
using Client.MapObjects;
using Client.Maps;
using EngineApi.UI;

namespace Client.MapEditor;

/// <summary>The palette: pieces of one group to build with, or weapons for the selected weapon point.</summary>
public sealed class UIPanelMapEditorDown : EditorPanel
{
    private readonly List<OneMapObjectBase> _cells = [];
    private MapObjectWeaponSpawnPoint? _point;
    private (int Group, bool IsWeapons) _shownList;

    private Transform Content => transform.Find("ListUp/Viewport/ListContent")!;

    public void LoadListViewByType(LoadType type) => LoadListView(ToolState.Group, type);

    public void LoadListView(int group_id, LoadType type)
    {
        ToolState.Group = group_id;
        if (_shownList != (group_id, type == LoadType.Weapon))
        {
            _shownList = (group_id, type == LoadType.Weapon);
            // A different list starts at its first cell.
            Get<ScrollRect>("ListUp")?.horizontalNormalizedPosition = 0;
        }
        foreach (var cell in _cells)
        {
            DestroyImmediate(cell.gameObject);
        }
        _cells.Clear();
        if (type == LoadType.Weapon)
        {
            foreach (var weapon in MapEditorConfig.GetWeapons())
            {
                Add("OneMapObjectWeapon", weapon);
            }
            Sync(_point);
        }
        else
        {
            // Ground comes first, since players begin to build with it.
            foreach (var piece in GameConfig.instance.GetComponentsByGroup(group_id)
                .OrderByDescending(static row => MapObjectRoot.IsGridObjectById(row.id)).ThenBy(static row => row.id))
            {
                Add("OneMapObject", piece.id);
            }
            ShowSelected();
        }
        Show("Text_none", _cells.Count == 0);
        if (type == LoadType.MapObject && _cells.Count > 0)
        {
            MapEditorUIMgr.ins?.GetPanel<UIPanelMapEditor>()?.ChangeToEditObjectMode();
        }
    }

    /// <summary>Chooses the piece that the pen places from now on.</summary>
    public void OnCellClick(OneMapObjectBase cell)
    {
        var toolbar = MapEditorUIMgr.ins?.GetPanel<UIPanelMapEditor>();
        var id = cell.id;
        // If start points were being placed, this refills the palette, and the clicked cell is gone.
        toolbar?.ChangeToEditObjectMode();
        Tools.currentSelectId = id;
        toolbar?.ChangeToPenMode();
        ShowSelected();
        SelectLayerForPiece();
    }

    /// <summary>Puts a weapon into the selected weapon point, which players see as a crate, or takes it out.</summary>
    public void OnCellWeaponClick(OneMapObjectWeapon cell)
    {
        if (_point == null)
        {
            UIPopMsg.ReplaceHints("请先选择一个武器出生点!");
            return;
        }
        if (_point.IsFull && !_point.weapon_ids.Contains(cell.id))
        {
            UIPopMsg.ReplaceHints("This crate is full. Click one of its weapons to take it out");
            return;
        }
        cell.SetNumber(EditorRuntime.ToggleWeapon(_point, cell.id));
    }

    /// <summary>Shows which weapons a weapon point has, and in which order they come.</summary>
    public void Sync(MapObjectWeaponSpawnPoint? point)
    {
        _point = point;
        foreach (var cell in _cells.OfType<OneMapObjectWeapon>())
        {
            cell.SetNumber(point == null ? 0 : point.weapon_ids.LastIndexOf(cell.id) + 1);
        }
    }

    /// <summary>Switches from a scenery layer to the ground, unless the chosen piece is scenery or decor.</summary>
    private static void SelectLayerForPiece()
    {
        if (ToolState.Group is not ((int)MapEditorComponentType.DecorationLayer or (int)MapEditorComponentType.Decoration)
            && !EditorLayerMgr.IsTerrainLayer(EditorLayerMgr.ins.curEditLayer))
        {
            EditorLayerMgr.ins.SelectLayer(LayerMgr.TERRAIN_LAYER_INDEX);
        }
    }

    protected override void Awake()
    {
        _point = Tools.CurrentSelectWeapon;
        Tools.WeaponPointChanged += Sync;
        EditorUndo.UndoCompleted += OnHistoryChanged;
        EditorUndo.RedoCompleted += OnHistoryChanged;
    }

    protected override void OnDestroy()
    {
        Tools.WeaponPointChanged -= Sync;
        EditorUndo.UndoCompleted -= OnHistoryChanged;
        EditorUndo.RedoCompleted -= OnHistoryChanged;
    }

    private void OnHistoryChanged() => Sync(_point);

    /// <summary>Adds a cell, unless it has no image.</summary>
    private void Add(string templateName, int id)
    {
        if (MapLoader.ins?.LoadEditorV1(templateName) is not { } cellTemplate)
        {
            return;
        }
        var cell = Instantiate(cellTemplate, Content).GetComponentInChildren<OneMapObjectBase>(true)!;
        if (cell.InitData(id))
        {
            _cells.Add(cell);
        }
        else
        {
            DestroyImmediate(cell.gameObject);
        }
    }

    private void ShowSelected()
    {
        foreach (var cell in _cells)
        {
            cell.SetBright(cell.id == Tools.currentSelectId);
        }
    }
}
