using Client.Core;
using Client.Data;
using Client.Maps;

namespace Client.MapEditor;

/// <summary>
/// Turns touches of the map into changes of it: the pen places what is chosen in the palette and draws on while it is dragged, the eraser
/// takes away, the hand selects. Points are moved with any of them. Places are points of the world here.
/// </summary>
public sealed class MapEditorInputMgr
{
    /// <summary>Seconds until a pen that rests on a piece becomes the hand.</summary>
    private const float PRESS_TIME = 0.5f;

    /// <summary>So far around the touch there must be room for a new piece.</summary>
    private const float Room = 0.1f;

    /// <summary>So far beside a thing the hand still takes it, as a part of half the height that can be seen.</summary>
    private const float NearMiss = 0.035f;

    private static readonly Vector3[] s_beside = [Vector3.up, Vector3.down, Vector3.forward, Vector3.back];

    private static MapEditorInputMgr? s_ins;

    /// <summary>Where the stroke of the pen has got to, as large as the piece that began it.</summary>
    private Bounds _boundingBox;

    /// <summary>Keeps what is dragged at its distance from the pointer.</summary>
    private Vector3 _grip;

    private GameObject? _selected;
    private MapObjectWeaponSpawnPoint? _weaponPoint;
    private float _pressedAt = float.PositiveInfinity;
    private Action? _endMove;

    /// <summary>What the pen has drawn since it was put down: one step.</summary>
    private List<GameObject>? _stroke;

    /// <summary>The same of the eraser; null while nobody wipes.</summary>
    private List<GameObject>? _wiped;

    private MapEditorInputMgr() => EditorUndo.BeforeUndo += () => _stroke = _wiped = null;

    public static MapEditorInputMgr ins => s_ins ??= new MapEditorInputMgr();

    /// <summary>A piece is selected to be worked on, or none any more.</summary>
    public event Action<GameObject?>? SelectionChanged;

    /// <summary>Another weapon point is touched: the palette shows its weapons.</summary>
    public event Action<MapObjectWeaponSpawnPoint?>? WeaponPointChanged;

    /// <summary>The component that the pen places; 0 for none.</summary>
    public int currentSelectId { get; set; }

    /// <summary>The piece or point that was touched last.</summary>
    public GameObject? CurrentSelectObject => _selected == null ? null : _selected;

    public MapObjectWeaponSpawnPoint? CurrentSelectWeapon => _weaponPoint == null ? null : _weaponPoint;

    private static MapEditorMgr State => MapEditorMgr.ins;

    public void Take(TouchBehaviour tool)
    {
        State.touchBehaviour = tool;
        if (tool != TouchBehaviour.Select)
        {
            ClearSelectObject();
        }
    }

    public void Press(Vector3 place)
    {
        _stroke = null;
        switch (State.touchBehaviour)
        {
            case TouchBehaviour.Added:
                UpdateWithAdded(place);
                break;
            case TouchBehaviour.Deleted:
                Wipe(place);
                break;
            default:
                UpdateWithSelected(place);
                break;
        }
    }

    /// <summary>Puts the eraser down, whatever tool is in hand.</summary>
    public void Wipe(Vector3 place)
    {
        _wiped = [];
        UpdateWithDelete(place);
    }

    public void Drag(Vector3 place)
    {
        EndMapObjectPressed();
        if (OnSpawnOrWeaponPointMove(place) || MoveSelected(place))
        {
            return;
        }
        if (State.touchBehaviour == TouchBehaviour.Added)
        {
            OnDragMoveOrAdd(place);
        }
        else if (State.touchBehaviour == TouchBehaviour.Deleted)
        {
            UpdateWithDelete(place);
        }
    }

    public void Release()
    {
        _stroke = _wiped = null;
        EndMapObjectPressed();
        if (_endMove is { } end)
        {
            _endMove = null;
            if (State.EnableAutoGrid && _selected != null && _selected.GetComponent<MapPoint>() == null)
            {
                MapObjectRoot.ins?.OnEndMoveObject(_selected);
            }
            end();
        }
    }

    /// <summary>The pen touches the map.</summary>
    public void UpdateWithAdded(Vector3 place)
    {
        if (MapObjectRoot.ins is not { } root)
        {
            return;
        }
        if (TouchedByPen(root, place) is { } touched)
        {
            Grip(touched, place);
            _boundingBox = new Bounds(touched.transform.position, root.SizeOf(currentSelectId) ?? touched.Bounds.size);
            if (touched is MapObjectWeaponSpawnPoint weapons)
            {
                ChooseWeaponPoint(root, weapons);
            }
            else if (touched is not MapPoint)
            {
                _pressedAt = Time.time;
            }
            return;
        }
        ChooseWeaponPoint(root, null);
        ClearSelectObject();
        if (currentSelectId < 1 && State.CurrentStep == MapEditorStep.MapObject)
        {
            UIPopMsg.Show("请先在下面选一样东西");
        }
        if (currentSelectId >= 1 && !IsExceedMaxObjectCount(currentSelectId) && Create(root, AtEditedLayer(place)) is { } made)
        {
            _boundingBox = made.Bounds;
        }
    }

    /// <summary>The pen draws on: whenever it has left the last cell, the next one follows beside it.</summary>
    public void OnDragMoveOrAdd(Vector3 place)
    {
        if (MapObjectRoot.ins is not { } root || _selected == null || currentSelectId < 1 || IsExceedMaxObjectCount(currentSelectId))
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

    /// <summary>The eraser touches the map. Points can't be erased.</summary>
    public void UpdateWithDelete(Vector3 place)
    {
        if (MapObjectRoot.ins?.Pick(place) is { } touched and not MapPoint)
        {
            Delete(touched.gameObject, _wiped ?? []);
        }
    }

    /// <summary>Takes a piece away; it can be taken back.</summary>
    public void Delete(GameObject piece) => Delete(piece, []);

    /// <summary>Puts another one of a piece beside it and selects that.</summary>
    public void Copy(GameObject piece)
    {
        if (MapObjectRoot.ins is { } root && piece.GetComponent<MapObjectBase>() is { } original && !IsExceedMaxObjectCount(piece)
            && root.CreateObjectById(MapObjectRoot.IdOf(piece), piece.transform.parent) is { } copy)
        {
            var way = new Vector3(0, 0, -Math.Max(1, MathF.Round(original.Bounds.size.z)));
            copy.transform.SetPositionAndRotation(piece.transform.position + way, piece.transform.rotation);
            copy.transform.localScale = piece.transform.localScale;
            root.RefreshAround(copy);
            EditorRuntime.Created([copy]);
            SelectObject(copy);
        }
    }

    /// <summary>The hand touches the map.</summary>
    public void UpdateWithSelected(Vector3 place)
    {
        if ((MapObjectRoot.ins?.Pick(place) ?? FindNear(place)) is not { } touched)
        {
            ClearSelectObject();
            return;
        }
        if (CanChangeToFingerMode(touched.gameObject))
        {
            SelectObject(touched.gameObject);
        }
        else
        {
            ClearSelectObject();
        }
        Grip(touched, place);
    }

    /// <summary>Each frame: a pen that rests on a piece becomes the hand and selects it.</summary>
    public void OnUpdate()
    {
        if (Time.time - _pressedAt <= PRESS_TIME)
        {
            return;
        }
        EndMapObjectPressed();
        if (CanChangeToFingerMode(CurrentSelectObject))
        {
            State.touchBehaviour = TouchBehaviour.Select;
            SelectObject(_selected);
        }
    }

    /// <summary>The pointer doesn't rest any more.</summary>
    public void EndMapObjectPressed() => _pressedAt = float.PositiveInfinity;

    /// <summary>Selects a piece to be worked on.</summary>
    public void SelectObject(GameObject? piece)
    {
        if (piece != null && piece != EditorSelection.activeGameObject)
        {
            ClearSelectObject();
            EditorSelection.activeObject = _selected = piece;
            piece.GetComponent<MapObjectBase>()?.SetOutline(Color.white);
            SelectionChanged?.Invoke(piece);
        }
    }

    public void ClearSelectObject()
    {
        _selected = null;
        if (EditorSelection.activeGameObject is { } piece)
        {
            piece.GetComponent<MapObjectBase>()?.SetOutline(null);
            EditorSelection.activeObject = null;
            SelectionChanged?.Invoke(null);
        }
    }

    /// <summary>Lets go of the chosen component too.</summary>
    public void ClearSelect()
    {
        currentSelectId = 0;
        ClearSelectObject();
    }

    /// <summary>Whether pieces of this kind can be worked on with the hand.</summary>
    public static bool CanChangeToFingerMode(GameObject? piece) => GameConfig.instance.GetComponentConfig(MapObjectRoot.IdOf(piece)) is { finger_allow: 1 };

    public bool IsExceedMaxObjectCount(GameObject piece) => IsExceedMaxObjectCount(MapObjectRoot.IdOf(piece));

    /// <summary>Whether the map is full for this component; then it says so.</summary>
    public bool IsExceedMaxObjectCount(int id)
    {
        var isGrid = MapObjectRoot.IsGridObjectById(id);
        var isFull = MapObjectRoot.ins is { } root && (isGrid
            ? root.GetGridMapObjectCount() >= DevConfig.MapEditorMaxAllowGridMapObjectNumber
            : root.GetNormalMapObjectCount() >= DevConfig.MapEditorMaxAllowMapObjectNumber
                || root.Pieces.Count() >= Serializable.Map.MostPieces - DevConfig.MapEditorMaxAllowGridMapObjectNumber);
        if (isFull)
        {
            UIPopMsg.Show(isGrid ? "地形刷组件数量达到上限!" : "组件数量达到上限!");
        }
        return isFull;
    }

    /// <summary>Thin things are hard to hit: what the hand can take may also lie a little beside it.</summary>
    private static MapObjectBase? FindNear(Vector3 place) => EditorView.ins is not { } view ? null : s_beside
        .Select(way => MapObjectRoot.ins?.Pick(place + way * view.Size * NearMiss))
        .FirstOrDefault(static near => near is not null && CanChangeToFingerMode(near.gameObject));

    private static Vector3 AtEditedLayer(Vector3 place) => new(EditorLayerMgr.ins.GetCurLayerTransform().position.x, place.y, place.z);

    /// <summary>The pen draws over what lies on other layers, but for the points.</summary>
    private static MapObjectBase? TouchedByPen(MapObjectRoot root, Vector3 place) =>
        root.Pick(place) is { } touched
            && (touched is MapPoint || touched.transform.parent == EditorLayerMgr.ins.GetCurLayerTransform() && !MapObjectRoot.IsEverywhere(touched))
            ? touched : null;

    private void Delete(GameObject piece, List<GameObject> stroke)
    {
        ClearSelectObject();
        MapObjectRoot.ins?.PlayClickEffect(piece.transform.position);
        EditorRuntime.Delete(piece, stroke);
        MapObjectRoot.ins?.RefreshAround(piece);
    }

    private MapObjectBase? Create(MapObjectRoot root, Vector3 place)
    {
        if ((root.IsBackdrop(currentSelectId) ? root.AddBackdrop(currentSelectId) : Place(root, place)) is not { } made)
        {
            return null;
        }
        root.PlayClickEffect(made.transform.position);
        if (_stroke is null)
        {
            EditorRuntime.Created(_stroke = [made]);
        }
        else
        {
            _stroke.Add(made);
        }
        _selected = made;
        return made.GetComponent<MapObjectBase>();
    }

    private GameObject? Place(MapObjectRoot root, Vector3 place)
    {
        if (!root.OnPreCreateObject(place, currentSelectId, Room, Room)
            || root.CreateObjectById(currentSelectId, EditorLayerMgr.ins.GetCurLayerTransform()) is not { } made)
        {
            return null;
        }
        made.transform.position = place;
        root.OnPostCreateObject(made);
        return made;
    }

    private void Grip(MapObjectBase touched, Vector3 place)
    {
        _selected = touched.gameObject;
        _grip = touched.transform.position - place;
    }

    private void ChooseWeaponPoint(MapObjectRoot root, MapObjectWeaponSpawnPoint? chosen)
    {
        if (chosen == CurrentSelectWeapon)
        {
            return;
        }
        if (_weaponPoint != null)
        {
            _weaponPoint.FillEmpty();
        }
        _weaponPoint = chosen;
        foreach (var point in root.WeaponPoints)
        {
            point.IsSelected = point == chosen;
        }
        WeaponPointChanged?.Invoke(chosen);
        if (chosen is not null)
        {
            UIPopMsg.Show(Language.Say("您正在设置武器{0}出生点枪支，请点击底部枪械设置。", chosen.Order));
        }
    }

    /// <summary>Any tool moves the points.</summary>
    private bool OnSpawnOrWeaponPointMove(Vector3 place)
    {
        if (CurrentSelectObject?.GetComponent<MapPoint>() is not { } point)
        {
            return false;
        }
        Move(point.gameObject, place, 0);
        MapObjectRoot.ins?.SetBrightAll(false);
        if (point.CheckConflict())
        {
            point.SetBright(true);
        }
        return true;
    }

    /// <summary>The hand moves the piece that it has selected.</summary>
    private bool MoveSelected(Vector3 place)
    {
        if (State.touchBehaviour != TouchBehaviour.Select || EditorSelection.activeGameObject is not { } piece)
        {
            return false;
        }
        Move(piece, place, piece.transform.position.x);
        return true;
    }

    private void Move(GameObject thing, Vector3 place, float depth)
    {
        _endMove ??= EditorRuntime.BeginMove(thing.transform);
        thing.transform.position = new Vector3(depth, place.y + _grip.y, place.z + _grip.z);
    }
}
