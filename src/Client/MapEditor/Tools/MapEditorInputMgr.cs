using Client.Core;
using Client.Maps;

namespace Client.MapEditor;

/// <summary>
/// Passes clicks on the map to the current tool, and keeps the object that was touched last. The pen and the select tool can also move start points and
/// weapon points. Positions are in world space.
/// </summary>
public sealed class MapEditorInputMgr
{
    private readonly PieceDragger _pieceDragger = new();
    private readonly Pen _pen;
    private readonly Eraser _eraser;
    private readonly SelectTool _selectTool;

    private GameObject? _touched;
    private MapObjectWeaponSpawnPoint? _weaponPoint;

    internal MapEditorInputMgr() => (_pen, _eraser, _selectTool) = (new Pen(this, _pieceDragger), new Eraser(this), new SelectTool(this, _pieceDragger));

    /// <summary>The tools for the map in the editor.</summary>
    public static MapEditorInputMgr ins => EditorSession.Current.ToolInput;

    /// <summary>Raised when a piece is selected, or with null when the selection is cleared.</summary>
    public event Action<GameObject?>? SelectionChanged;

    /// <summary>Raised when another weapon point is chosen: the palette shows its weapons.</summary>
    public event Action<MapObjectWeaponSpawnPoint>? WeaponPointChanged;

    /// <summary>Raised when the current undo step ends, even if the button is still down.</summary>
    internal event Action? UndoStepEnded;

    /// <summary>The id of the piece type that the pen places; 0 for none.</summary>
    public int currentSelectId { get; set; }

    /// <summary>The piece or point that was touched last.</summary>
    public GameObject? CurrentSelectObject => _touched.Alive();

    /// <summary>The selected weapon point.</summary>
    public MapObjectWeaponSpawnPoint? CurrentSelectWeapon => _weaponPoint.Alive();

    private static MapEditorMgr State => MapEditorMgr.ins;

    private IEditorTool Tool => State.touchBehaviour switch
    {
        TouchBehaviour.Added => _pen,
        TouchBehaviour.Deleted => _eraser,
        _ => _selectTool,
    };

    public void ChooseTool(TouchBehaviour tool)
    {
        Release();
        State.touchBehaviour = tool;
        if (tool != TouchBehaviour.Select)
        {
            ClearSelectObject();
        }
    }

    public void Press(Vector3 position) => Tool.Press(position);

    /// <summary>Begins to erase, whatever the current tool is.</summary>
    public void StartErasing(Vector3 position) => _eraser.Press(position);

    public void Drag(Vector3 position)
    {
        EndMapObjectPressed();
        if (!OnSpawnOrWeaponPointMove(position))
        {
            Tool.Drag(position);
        }
    }

    /// <summary>Ends the current undo step: the button was released, or something else begins.</summary>
    public void Release()
    {
        _pen.Release();
        _eraser.Release();
        _pieceDragger.End(_touched);
        EndMapObjectPressed();
        SafeInvoker.CallAll(UndoStepEnded);
    }

    /// <summary>The pen touches the map.</summary>
    public void UpdateWithAdded(Vector3 position) => _pen.Press(position);

    /// <summary>The pen draws on.</summary>
    public void OnDragMoveOrAdd(Vector3 position) => _pen.Drag(position);

    /// <summary>The eraser is dragged over the map.</summary>
    public void UpdateWithDelete(Vector3 position) => _eraser.Drag(position);

    /// <summary>The select tool touches the map.</summary>
    public void UpdateWithSelected(Vector3 position) => _selectTool.Press(position);

    /// <summary>Removes a piece; undo brings it back.</summary>
    public void Delete(GameObject piece) => _eraser.Delete(piece);

    /// <summary>Puts a copy of a piece beside or above it and selects the copy.</summary>
    public void Copy(GameObject piece)
    {
        Release();
        _selectTool.Copy(piece);
    }

    /// <summary>Called in each frame: a pen that rests on a selectable piece becomes the select tool and selects the piece.</summary>
    public void OnUpdate()
    {
        if (!_pen.IsLongPress)
        {
            return;
        }
        EndMapObjectPressed();
        if (CanChangeToFingerMode(CurrentSelectObject))
        {
            State.touchBehaviour = TouchBehaviour.Select;
            SelectObject(_touched);
        }
    }

    /// <summary>Ends the detection of a long press.</summary>
    public void EndMapObjectPressed() => _pen.CancelLongPress();

    /// <summary>Selects a piece to be worked on.</summary>
    public void SelectObject(GameObject? piece)
    {
        if (piece != null && piece != EditorSelection.activeGameObject)
        {
            ClearSelectObject();
            EditorSelection.activeObject = _touched = piece;
            piece.GetComponent<MapObjectBase>()?.SetOutline(Color.white);
            SafeInvoker.CallAll(SelectionChanged, piece);
        }
    }

    public void ClearSelectObject()
    {
        _pieceDragger.End(_touched);
        _touched = null;
        if (EditorSelection.activeGameObject is { } piece)
        {
            piece.GetComponent<MapObjectBase>()?.SetOutline(null);
            EditorSelection.activeObject = null;
            SafeInvoker.CallAll(SelectionChanged, null);
        }
    }

    /// <summary>Also clears the piece type chosen for the pen.</summary>
    public void ClearSelect()
    {
        currentSelectId = 0;
        ClearSelectObject();
    }

    /// <summary>Whether the select tool can select pieces of this type.</summary>
    public static bool CanChangeToFingerMode(GameObject? piece) =>
        GameConfig.instance.GetComponentConfig(MapObjectRoot.GetPieceTypeId(piece)) is { finger_allow: 1 };

    public bool IsExceedMaxObjectCount(GameObject piece) => IsExceedMaxObjectCount(MapObjectRoot.GetPieceTypeId(piece));

    /// <summary>Whether the map has no room for another piece of this type; then the player is notified.</summary>
    public bool IsExceedMaxObjectCount(int id)
    {
        if (MapObjectRoot.ins is not { } root || GameConfig.instance.GetComponentConfig(id) is not { } component)
        {
            return false;
        }
        var category = PieceLimits.GetCategory(component);
        var isFull = root.Count(category) >= PieceLimits.GetMaxPlaced(category);
        if (isFull)
        {
            UIPopMsg.ReplaceHints(category switch
            {
                PieceCategory.Ground => "地形刷组件数量达到上限!",
                PieceCategory.Decor => "That is all the decor a map can have!",
                PieceCategory.Gadget => "That is all the cannons and lasers a map can have!",
                _ => "No more solid pieces, but you can still draw ground",
            });
        }
        return isFull;
    }

    internal void SetTouched(GameObject target) => _touched = target;

    internal void ChooseWeaponPoint(MapObjectRoot root, MapObjectWeaponSpawnPoint chosen)
    {
        if (chosen == CurrentSelectWeapon)
        {
            return;
        }
        if (_weaponPoint != null)
        {
            // Adds no weapons: it moves those of the point into the first slots.
            _weaponPoint.FillEmpty();
        }
        _weaponPoint = chosen;
        foreach (var point in root.WeaponPoints)
        {
            point.IsSelected = point == chosen;
        }
        SafeInvoker.CallAll(WeaponPointChanged, chosen);
        UIPopMsg.ReplaceHints(Language.Translate("您正在设置武器{0}出生点枪支，请点击底部枪械设置。", chosen.Order));
    }

    /// <summary>If a point was touched last, moves it instead of using the current tool, and returns true.</summary>
    private bool OnSpawnOrWeaponPointMove(Vector3 position)
    {
        if (CurrentSelectObject?.GetComponent<MapPoint>() is not { } point)
        {
            return false;
        }
        _pieceDragger.Move(point.gameObject, position, 0);
        MapObjectRoot.ins?.SetBrightAll(false);
        if (point.CheckConflict())
        {
            point.SetBright(true);
        }
        return true;
    }
}
