using Client.Core;
using Client.Maps;

namespace Client.MapEditor;

/// <summary>
/// Places pieces of the type chosen in the palette (<see cref="MapEditorInputMgr.currentSelectId"/>): one per click, and more while the pointer is dragged.
/// A long press on a selectable piece changes to the select tool.
/// </summary>
internal sealed class Pen(MapEditorInputMgr tools, PieceDragger pieceDragger) : IEditorTool
{
    /// <summary>Seconds until a pen that rests on a piece becomes the select tool.</summary>
    private const float PRESS_TIME = 0.5f;

    /// <summary>The free space that a new piece needs around the click.</summary>
    private const float Clearance = 0.1f;

    /// <summary>The cell last touched or filled, or tried while dragging. A dragged pointer has to leave it before the next piece is placed.</summary>
    private Bounds _lastCell;

    private double _pressedAt = double.PositiveInfinity;

    /// <summary>The pieces drawn since the button was pressed, which are one undo step.</summary>
    private List<GameObject>? _stroke;

    /// <summary>Whether the last piece lies beyond the border, and the player has been notified.</summary>
    private bool _isOutsideBorder;

    public bool IsLongPress => Time.time - _pressedAt > PRESS_TIME;

    public void Press(Vector3 position)
    {
        _stroke = null;
        if (MapObjectRoot.ins is not { } root)
        {
            return;
        }
        if (tools.currentSelectId > 0)
        {
            EditorLayerMgr.ins.Reveal(root.GetLayerForNew(tools.currentSelectId));
        }
        if (FindTouched(root, position) is { } touched)
        {
            tools.SetTouched(touched.gameObject);
            pieceDragger.Grab(touched, position);
            _lastCell = new Bounds(touched.transform.position, root.GetSize(tools.currentSelectId) ?? touched.Bounds.size);
            if (touched is MapObjectWeaponSpawnPoint weaponPoint)
            {
                tools.ChooseWeaponPoint(root, weaponPoint);
            }
            else if (touched is not MapPoint)
            {
                _pressedAt = Time.time;
            }
            return;
        }
        tools.ClearSelectObject();
        if (tools.currentSelectId < 1 && MapEditorMgr.ins.CurrentStep == MapEditorStep.MapObject)
        {
            UIPopMsg.ReplaceHints("Choose something below first");
        }
        if (tools.currentSelectId < 1 || tools.IsExceedMaxObjectCount(tools.currentSelectId))
        {
            return;
        }
        if (Create(root, ToEditedLayer(position)) is { } created)
        {
            _lastCell = created.Bounds;
        }
        else
        {
            UIPopMsg.ReplaceHints(root.IsBackdrop(tools.currentSelectId) ? "The map has that already" : "Something else is in the way here");
        }
    }

    /// <summary>Continues the stroke: whenever the pointer has left the last cell, the next piece is placed beside it.</summary>
    public void Drag(Vector3 position)
    {
        if (MapObjectRoot.ins is not { } root || tools.CurrentSelectObject is null
            || tools.currentSelectId < 1 || tools.IsExceedMaxObjectCount(tools.currentSelectId))
        {
            return;
        }
        var (center, size) = (_lastCell.center, _lastCell.size);
        var next = ToEditedLayer(position);
        if (size.y <= Math.Abs(center.y - position.y))
        {
            next.y = center.y + Math.Sign(position.y - center.y) * Math.Max(size.y, 1);
        }
        else if (size.z <= Math.Abs(center.z - position.z))
        {
            next.z = center.z + Math.Sign(position.z - center.z) * Math.Max(size.z, 1);
        }
        else
        {
            return;
        }
        _lastCell.center = Create(root, next) is { } created ? created.transform.position : next;
    }

    /// <summary>Ends the undo step. If the player has clicked on a piece while another type was chosen, shows why no new piece was placed.</summary>
    public void Release()
    {
        _stroke = null;
        if (double.IsFinite(_pressedAt) && tools.currentSelectId > 0 && MapObjectRoot.GetPieceTypeId(tools.CurrentSelectObject) != tools.currentSelectId)
        {
            UIPopMsg.ReplaceHints("Something else is in the way here");
        }
    }

    public void CancelLongPress() => _pressedAt = float.PositiveInfinity;

    private static Vector3 ToEditedLayer(Vector3 position) => new(EditorLayerMgr.ins.GetCurLayerTransform().position.x, position.y, position.z);

    /// <summary>The piece or point below the pointer. The pen draws over pieces that fill the view or are on other layers, but not over points.</summary>
    private static MapObjectBase? FindTouched(MapObjectRoot root, Vector3 position) =>
        root.Pick(position) is { } touched
            && (touched is MapPoint || touched.transform.parent == EditorLayerMgr.ins.GetCurLayerTransform() && !MapObjectRoot.FillsView(touched))
            ? touched : null;

    private MapObjectBase? Create(MapObjectRoot root, Vector3 position)
    {
        // The layer that is created for a backdrop; 0 for none.
        var newLayer = 0;
        if ((root.IsBackdrop(tools.currentSelectId) ? root.AddBackdrop(tools.currentSelectId, out newLayer) : PlacePiece(root, position)) is not { } created)
        {
            return null;
        }
        root.PlayClickEffect(created.transform.position);
        if (_stroke is null)
        {
            EditorRuntime.RecordCreation(_stroke = [created], newLayer);
        }
        else
        {
            _stroke.Add(created);
        }
        tools.SetTouched(created);
        var piece = created.GetComponent<MapObjectBase>();
        var wasBeyond = _isOutsideBorder;
        _isOutsideBorder = piece is MapObject && MapEditorConfig.HasMovableBorders && !EditorEdges.Contains(created.transform.position);
        if (_isOutsideBorder && !wasBeyond)
        {
            UIPopMsg.ReplaceHints("Nobody gets past the white line. Move it with the blue buttons!");
        }
        return piece;
    }

    /// <summary>Returns null if there is no room for the piece.</summary>
    private GameObject? PlacePiece(MapObjectRoot root, Vector3 position)
    {
        if (!root.OnPreCreateObject(position, tools.currentSelectId, Clearance, Clearance)
            || root.CreateObjectById(tools.currentSelectId, EditorLayerMgr.ins.GetCurLayerTransform()) is not { } created)
        {
            return null;
        }
        created.transform.position = position;
        root.OnPostCreateObject(created);
        return created;
    }
}
