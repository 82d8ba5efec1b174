using Client.Core;
using Client.Maps;

namespace Client.MapEditor;

/// <summary>Places the component chosen in the palette, and more of them while it is dragged. When it rests on a piece, it becomes the hand.</summary>
internal sealed class Pen(MapEditorInputMgr tools, Grip grip) : IEditorTool
{
    /// <summary>Seconds until a pen that rests on a piece becomes the hand.</summary>
    private const float PRESS_TIME = 0.5f;

    /// <summary>How much room a new piece needs around the click.</summary>
    private const float Room = 0.1f;

    /// <summary>The place of the stroke's last piece, with the size of its first one.</summary>
    private Bounds _boundingBox;

    private double _pressedAt = double.PositiveInfinity;

    /// <summary>The pieces drawn since the button was pressed, which are one undo step.</summary>
    private List<GameObject>? _stroke;

    /// <summary>Whether the last piece lies beyond the border, and the player has been notified.</summary>
    private bool _isBeyond;

    public bool HasRested => Time.time - _pressedAt > PRESS_TIME;

    public void Press(Vector3 place)
    {
        _stroke = null;
        if (MapObjectRoot.ins is not { } root)
        {
            return;
        }
        if (tools.currentSelectId > 0)
        {
            EditorLayerMgr.ins.Reveal(root.LayerFor(tools.currentSelectId));
        }
        if (TouchedByPen(root, place) is { } touched)
        {
            tools.Touch(touched.gameObject);
            grip.Take(touched, place);
            _boundingBox = new Bounds(touched.transform.position, root.SizeOf(tools.currentSelectId) ?? touched.Bounds.size);
            if (touched is MapObjectWeaponSpawnPoint weapons)
            {
                tools.ChooseWeaponPoint(root, weapons);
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
        if (Create(root, AtEditedLayer(place)) is { } made)
        {
            _boundingBox = made.Bounds;
        }
        else
        {
            UIPopMsg.ReplaceHints(root.IsBackdrop(tools.currentSelectId) ? "The map has that already" : "Something else is in the way here");
        }
    }

    /// <summary>Continues the stroke: whenever the pointer has left the last cell, the next piece is placed beside it.</summary>
    public void Drag(Vector3 place)
    {
        if (MapObjectRoot.ins is not { } root || tools.CurrentSelectObject is null || tools.currentSelectId < 1 || tools.IsExceedMaxObjectCount(tools.currentSelectId))
        {
            return;
        }
        var (center, size) = (_boundingBox.center, _boundingBox.size);
        var next = AtEditedLayer(place);
        if (size.y <= Math.Abs(center.y - place.y))
        {
            next.y = center.y + Math.Sign(place.y - center.y) * Math.Max(size.y, 1);
        }
        else if (size.z <= Math.Abs(center.z - place.z))
        {
            next.z = center.z + Math.Sign(place.z - center.z) * Math.Max(size.z, 1);
        }
        else
        {
            return;
        }
        _boundingBox.center = Create(root, next) is { } made ? made.transform.position : next;
    }

    /// <summary>Ends the undo step. A player who only clicked on a piece, with another component chosen, wanted to place that one there.</summary>
    public void Release()
    {
        _stroke = null;
        if (double.IsFinite(_pressedAt) && tools.currentSelectId > 0 && MapObjectRoot.IdOf(tools.CurrentSelectObject) != tools.currentSelectId)
        {
            UIPopMsg.ReplaceHints("Something else is in the way here");
        }
    }

    public void StopResting() => _pressedAt = float.PositiveInfinity;

    private static Vector3 AtEditedLayer(Vector3 place) => new(EditorLayerMgr.ins.GetCurLayerTransform().position.x, place.y, place.z);

    /// <summary>The piece or point that the pen touches. It draws over pieces on other layers, but not over points.</summary>
    private static MapObjectBase? TouchedByPen(MapObjectRoot root, Vector3 place) =>
        root.Pick(place) is { } touched
            && (touched is MapPoint || touched.transform.parent == EditorLayerMgr.ins.GetCurLayerTransform() && !MapObjectRoot.IsEverywhere(touched))
            ? touched : null;

    private MapObjectBase? Create(MapObjectRoot root, Vector3 place)
    {
        var newLayer = 0;
        if ((root.IsBackdrop(tools.currentSelectId) ? root.AddBackdrop(tools.currentSelectId, out newLayer) : Place(root, place)) is not { } made)
        {
            return null;
        }
        root.PlayClickEffect(made.transform.position);
        if (_stroke is null)
        {
            EditorRuntime.Created(_stroke = [made], newLayer);
        }
        else
        {
            _stroke.Add(made);
        }
        tools.Touch(made);
        var piece = made.GetComponent<MapObjectBase>();
        var wasBeyond = _isBeyond;
        _isBeyond = piece is MapObject && MapEditorConfig.HasBorders && !EditorEdges.Surround(made.transform.position);
        if (_isBeyond && !wasBeyond)
        {
            UIPopMsg.ReplaceHints("Nobody gets past the white line. Move it with the blue buttons!");
        }
        return piece;
    }

    private GameObject? Place(MapObjectRoot root, Vector3 place)
    {
        if (!root.OnPreCreateObject(place, tools.currentSelectId, Room, Room)
            || root.CreateObjectById(tools.currentSelectId, EditorLayerMgr.ins.GetCurLayerTransform()) is not { } made)
        {
            return null;
        }
        made.transform.position = place;
        root.OnPostCreateObject(made);
        return made;
    }
}
