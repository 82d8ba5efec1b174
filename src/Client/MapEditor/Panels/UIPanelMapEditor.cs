using Client.Maps;

namespace Client.MapEditor;

/// <summary>The editor's tools at the top and its tabs at the bottom. It only shows the editor's state and passes on clicks.</summary>
public sealed class UIPanelMapEditor : EditorPanel
{
    private const string Top = "Panel_Top/btn_";
    private const string Tabs = "Panel_Bottom/Panel_bottom_types/btn_";
    private const string Sizes = "Panel_MapSize_Adjust";
    private const float SizeStep = 4;
    private const float ZoomStep = 0.8f;

    private static readonly (string Name, MapEditorComponentType Tab)[] s_tabs =
    [
        ("grid", MapEditorComponentType.Grid), ("ground", MapEditorComponentType.Ground), ("platform", MapEditorComponentType.Platform),
        ("motive", MapEditorComponentType.Motive), ("organ", MapEditorComponentType.Organ), ("organ_attack", MapEditorComponentType.OrganAttack),
        ("fragile", MapEditorComponentType.Fragile), ("item", MapEditorComponentType.Item), ("decoration", MapEditorComponentType.Decoration),
        ("decoration_layer", MapEditorComponentType.DecorationLayer), ("script", MapEditorComponentType.Script),
        ("player_point", MapEditorComponentType.PlayerPoint), ("weapon_point", MapEditorComponentType.WeaponPoint),
    ];

    private MapEditorComponentType _tab = MapEditorComponentType.Default;
    private MapEditorStep _step;

    /// <summary>Whether the pen was used last, rather than the eraser. Only that tool's button is shown.</summary>
    private bool _isPen = true;

    /// <summary>The palette. If it is closed, this opens it.</summary>
    private UIPanelMapEditorDown? Palette
    {
        get
        {
            MapEditorUIMgr.ins?.ShowPanel<UIPanelMapEditorDown>(layer: 1);
            return MapEditorUIMgr.ins?.GetPanel<UIPanelMapEditorDown>();
        }
    }

    /// <summary>Called by the pen's button: switches to the eraser, even from the select tool.</summary>
    public void OnClickPen() => Tools.ChooseTool(TouchBehaviour.Deleted);

    /// <summary>Called by the eraser's button: switches to the pen.</summary>
    public void OnClickDelete() => Tools.ChooseTool(TouchBehaviour.Added);

    public void ChangeToPenMode() => OnClickDelete();

    public void OnClickTab(MapEditorComponentType tab)
    {
        _tab = tab;
        Palette?.LoadListView((int)tab, LoadType.MapObject);
        Refresh();
    }

    /// <summary>Switches to placing start points or weapon points; clicked again, back to the pieces.</summary>
    public void OnClickStep(MapEditorStep step) => ToolState.StartPlacing(ToolState.CurrentStep == step ? MapEditorStep.MapObject : step);

    /// <summary>Returns from the start points or weapon points to the pieces.</summary>
    public void ChangeToEditObjectMode()
    {
        if (ToolState.CurrentStep != MapEditorStep.MapObject)
        {
            ToolState.StartPlacing(MapEditorStep.MapObject);
        }
    }

    protected override void Awake()
    {
        OnClick(Top + "pen", OnClickPen);
        OnClick(Top + "delete", OnClickDelete);
        OnClick(Top + "finger", static () => Tools.ChooseTool(TouchBehaviour.Select));
        OnClick(Top + "net", static () => ToolState.EnableAutoGrid = !ToolState.EnableAutoGrid);
        OnClick(Top + "cancel", EditorUndo.Undo);
        OnClick(Top + "redo", EditorUndo.Redo);
        OnClick(Top + "run", TestPlay.Start);
        // Opens the menu for saving and leaving.
        OnClick(Top + "save_out", static () => Base.Events.ins.FireLua("map_editor", "open_settings"));
        // Hides the other tools as well, not only the toolbar at the bottom.
        OnClick(Top + "hide", static () => ToolState.IsShowBottomToolbar = !ToolState.IsShowBottomToolbar);
        OnClick(Top + "layer_select", static () => MapEditorUIMgr.ins?.ShowPanel<UIPanelMapEditorMapLayer>());
        OnClick(Top + "layer_property", OnClickLayerProperty);
        OnClick("Panel_View/btn_nearer", static () => Zoom(ZoomStep));
        OnClick("Panel_View/btn_farther", static () => Zoom(1 / ZoomStep));
        OnClick("Panel_View/btn_whole", static () => EditorView.ins?.ShowEntireMap());
        OnClick(Sizes + "/btn_width_left_plus", static () => MapResizer.MoveEdge(LevelEdge.Left, SizeStep));
        OnClick(Sizes + "/btn_width_left_reduce", static () => MapResizer.MoveEdge(LevelEdge.Left, -SizeStep));
        OnClick(Sizes + "/btn_width_right_plus", static () => MapResizer.MoveEdge(LevelEdge.Right, SizeStep));
        OnClick(Sizes + "/btn_width_right_reduce", static () => MapResizer.MoveEdge(LevelEdge.Right, -SizeStep));
        OnClick(Sizes + "/btn_height_up_plus", static () => MapResizer.MoveEdge(LevelEdge.Up, SizeStep));
        OnClick(Sizes + "/btn_height_up_reduce", static () => MapResizer.MoveEdge(LevelEdge.Up, -SizeStep));
        foreach (var (name, tab) in s_tabs)
        {
            OnClick(Tabs + name, tab switch
            {
                MapEditorComponentType.PlayerPoint => () => OnClickStep(MapEditorStep.SpawnPoint),
                MapEditorComponentType.WeaponPoint => () => OnClickStep(MapEditorStep.WeaponSpawn),
                _ => () => OnClickTab(tab),
            });
            // There may be no pieces of a group for this theme or kind of map.
            Show(Tabs + name, tab >= MapEditorComponentType.PlayerPoint || GameConfig.instance.GetComponentsByGroup((int)tab).Count > 0);
        }
        ToolState.Changed += Refresh;
        EditorUndo.StateChanged += Refresh;
        EditorUndo.UndoCompleted += Refresh;
        EditorUndo.RedoCompleted += Refresh;
        EditorLayerMgr.ins.Changed += Refresh;
    }

    protected override void Start()
    {
        if (MapEditorConfig.HasMovableBorders)
        {
            MapEditorUIMgr.ins?.ShowPanel<UIPanelMapEditorParkour>(layer: 1);
        }
        // After a test play, the editor still has the step in which the test began.
        ShowStep();
        Refresh();
    }

    protected override void OnDestroy()
    {
        ToolState.Changed -= Refresh;
        EditorUndo.StateChanged -= Refresh;
        EditorUndo.UndoCompleted -= Refresh;
        EditorUndo.RedoCompleted -= Refresh;
        EditorLayerMgr.ins.Changed -= Refresh;
    }

    private static void Zoom(float factor) => EditorView.ins?.Zoom(new Vector2(Screen.width / 2f, Screen.height / 2f), factor);

    /// <summary>Opens the settings of a scenery layer. Ground has none, since it has no parallax.</summary>
    private static void OnClickLayerProperty()
    {
        if (!EditorLayerMgr.IsTerrainLayer(EditorLayerMgr.ins.curEditLayer))
        {
            MapEditorUIMgr.ins?.ShowPanel<UIPanelMapEditorMapLayerProperty>();
            MapEditorUIMgr.ins?.GetPanel<UIPanelMapEditorMapLayerProperty>()?.Init();
        }
    }

    private void ShowStep()
    {
        _step = ToolState.CurrentStep;
        (_tab, var type) = _step switch
        {
            MapEditorStep.SpawnPoint => (MapEditorComponentType.PlayerPoint, LoadType.SpawPoint),
            MapEditorStep.WeaponSpawn => (MapEditorComponentType.WeaponPoint, LoadType.Weapon),
            _ => ((MapEditorComponentType)ToolState.Group, LoadType.MapObject),
        };
        Palette?.LoadListViewByType(type);
    }

    private void Refresh()
    {
        if (_step != ToolState.CurrentStep)
        {
            ShowStep();
        }
        var (tool, isShown) = (ToolState.touchBehaviour, ToolState.IsShowBottomToolbar);
        _isPen = tool == TouchBehaviour.Select ? _isPen : tool == TouchBehaviour.Added;
        foreach (var name in (ReadOnlySpan<string>)["finger", "net", "cancel", "redo", "run", "save_out", "layer_select"])
        {
            Show(Top + name, isShown);
        }
        Show(Top + "pen", isShown && _isPen);
        Show(Top + "delete", isShown && !_isPen);
        Show(Top + "layer_property", isShown && !EditorLayerMgr.IsTerrainLayer(EditorLayerMgr.ins.curEditLayer));
        SetHighlighted("pen", tool == TouchBehaviour.Added);
        SetHighlighted("delete", tool == TouchBehaviour.Deleted);
        SetHighlighted("finger", tool == TouchBehaviour.Select);
        SetHighlighted("net", ToolState.EnableAutoGrid);
        SetHighlighted("cancel", EditorUndo.CanUndo);
        SetHighlighted("redo", EditorUndo.CanRedo);
        SetHighlighted("hide", !isShown);
        Show("Panel_Bottom", isShown);
        Show("Panel_View", isShown);
        Show(Sizes, isShown && MapEditorConfig.HasMovableBorders);
        MapEditorUIMgr.ins?.GetPanel<UIPanelMapEditorDown>()?.gameObject.SetActive(isShown);
        MapEditorUIMgr.ins?.GetPanel<UIPanelMapEditorParkour>()?.gameObject.SetActive(isShown);
        foreach (var (name, tab) in s_tabs)
        {
            Show($"{Tabs}{name}/img_{name}", tab == _tab);
        }
    }

    private void SetHighlighted(string key, bool isOn) => Show($"{Top}{key}/img_{key}", isOn);
}
