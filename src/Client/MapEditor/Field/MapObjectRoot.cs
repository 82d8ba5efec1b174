using System.Globalization;
using Client.Core;
using Client.Data;
using Client.MapObjects;
using Client.Maps;

namespace Client.MapEditor;

/// <summary>
/// Holds the map that is being built: its layers with the placed pieces, the start points and the weapon points. Erased pieces stay here, inactive,
/// as long as undo can bring them back.
/// </summary>
public sealed class MapObjectRoot : SceneSingleton<MapObjectRoot>
{
    private readonly List<MapObjectBase> _objects = [];
    private readonly ClickEffects _effects = new();
    private PieceModels _models = null!;
    private GroundEdges _edges = null!;

    /// <summary>The map that the editor begins with; null for a new one.</summary>
    public static MapEditorStroageData? data => EditedMap.Current?.Document;

    /// <summary>The map's JSON as it was written last, for test play and previews. It outlives the editor.</summary>
    public static string record_json
    {
        get => MatchSetup.ForScenesWithoutRoom.MapJson;
        set => MatchSetup.ForScenesWithoutRoom = MatchSetup.ForScenesWithoutRoom with { MapJson = value };
    }

    /// <summary>The map in this scene. <see cref="EditedMap.Current"/> may already be the next one.</summary>
    [NotCloned] internal EditedMap Edited { get; private set; } = null!;

    /// <summary>The document from which the map was loaded, including what the editor doesn't know.</summary>
    [NotCloned] internal Serializable.Map Source { get; private set; } = new();

    /// <summary>All pieces and points in the scene, including erased ones.</summary>
    public IEnumerable<MapObjectBase> Objects => _objects.Where(static mapObject => mapObject != null);

    public IEnumerable<MapObjectSpawnPoint> SpawnPoints => Objects.OfType<MapObjectSpawnPoint>();

    public IEnumerable<MapObjectWeaponSpawnPoint> WeaponPoints => Objects.OfType<MapObjectWeaponSpawnPoint>();

    /// <summary>The pieces that belong to the map now, in the order of the document. Those on hidden layers belong to it too.</summary>
    public IEnumerable<MapObjectBase> Pieces =>
        EditorLayerMgr.ins.layers.Where(static layer => layer != null).OrderBy(static layer => layer!.GetSiblingIndex())
            .SelectMany(static layer => layer!.Cast<Transform>()).Where(static child => child.gameObject.activeSelf)
            .Select(static child => child.GetComponent<MapObjectBase>()).OfType<MapObjectBase>();

    /// <summary>Whether any start point has something to land on below it. A player whose point has nothing below it starts beside the others.</summary>
    public bool HasGroundForPlayers => SpawnPoints.Any(start => Pieces.Any(piece => piece is MapObject && IsBelow(piece.Bounds, start.transform.position)));

    /// <summary>Whether the id of a piece type belongs to a ground cell, which joins with its neighbors.</summary>
    public static bool IsGridObjectById(int id) => TerrainMerge.IsGround(id);

    public static bool IsGridObject(GameObject piece) => IsGridObjectById(GetPieceTypeId(piece));

    /// <summary>The id of a piece's type; 0 for anything else.</summary>
    public static int GetPieceTypeId(GameObject? piece) => piece != null && int.TryParse(piece.name, CultureInfo.InvariantCulture, out var id) ? id : 0;

    internal int Count(PieceCategory category) => category switch
    {
        PieceCategory.Ground => GetGridMapObjectCount(),
        PieceCategory.Solid => GetNormalMapObjectCount(),
        _ => Pieces.Count(
            piece => piece is MapObjectDecorate && GameConfig.instance.GetComponentConfig(piece.name) is { } config
                && PieceLimits.GetCategory(config) == category),
    };

    /// <summary>The number of pieces that fighters can touch, without ground cells.</summary>
    public int GetNormalMapObjectCount() => Pieces.Count(static piece => piece is MapObject && !IsGridObject(piece.gameObject));

    public int GetGridMapObjectCount() => Pieces.Count(static piece => IsGridObject(piece.gameObject));

    /// <summary>The size of pieces of a type; null if there is no such type.</summary>
    public Vector3? GetSize(int id) => _models.GetModel(id)?.Bounds.size;

    /// <summary>Creates a piece at the position of its template; null if there is no such type of pieces.</summary>
    public GameObject? CreateObjectById(int id, Transform? parent)
    {
        var piece = _models.CreatePiece(id, parent == null ? transform : parent);
        CheckAddObject(piece);
        return piece == null ? null : piece.gameObject;
    }

    /// <summary>Adds an object to <see cref="Objects"/>; null is ignored.</summary>
    public void CheckAddObject(MapObjectBase? mapObject)
    {
        if (mapObject != null)
        {
            _objects.Add(mapObject);
        }
    }

    public void DestroyObjectImmediate(GameObject mapObject)
    {
        _objects.RemoveAll(piece => piece == null || piece.gameObject == mapObject);
        DestroyImmediate(mapObject);
    }

    /// <summary>Whether pieces of a type, such as hills, fill the view from a fixed layer. The pen adds only one of each such type.</summary>
    public bool IsBackdrop(int id) => FindBackdrop(id) is not null;

    /// <summary>The number of the layer that a new piece goes to.</summary>
    public int GetLayerForNew(int id) => FindBackdrop(id)?.defaultLayer ?? EditorLayerMgr.ins.curEditLayer;

    /// <summary>Whether a piece extends across the whole view, so that clicks meant for other pieces hit it, too.</summary>
    public static bool FillsView(MapObjectBase mapObject) => mapObject.GetComponentInChildren<EndlessPicture>(true) != null;

    /// <summary>Adds a piece that fills the view; null if the map has it already.</summary>
    /// <param name="newLayer">The number of the layer that was made for it; 0 if the map had that layer.</param>
    public GameObject? AddBackdrop(int id, out int newLayer)
    {
        newLayer = 0;
        var layers = EditorLayerMgr.ins;
        var backdrop = FindBackdrop(id)!;
        if (!layers.HasLayer(backdrop.defaultLayer))
        {
            var previousLayer = layers.curEditLayer;
            // The farther away, the less it seems to move when the camera does.
            layers.CreateLayer(backdrop.defaultLayer, Math.Min(1, 0.1f * backdrop.defaultLayer), Math.Min(1, 0.4f + backdrop.defaultLayer / 15f));
            layers.SelectLayer(previousLayer);
            newLayer = backdrop.defaultLayer;
        }
        var layer = layers.GetLayerByIndex(backdrop.defaultLayer)!;
        if (layer.Cast<Transform>().Any(child => child.gameObject.activeSelf && GetPieceTypeId(child.gameObject) == id)
            || CreateObjectById(id, layer) is not { } created)
        {
            return null;
        }
        created.transform.position = new Vector3(layer.position.x, backdrop.defaultHeight, 0);
        return created;
    }

    /// <summary>Whether a piece may be placed at a position: not on others of its layer, and with the grid switched on not twice in one cell.</summary>
    public bool OnPreCreateObject(Vector3 position, int id, float sideClearance, float verticalClearance)
    {
        if (id < 1)
        {
            return false;
        }
        Vector3[] probes = [new(0, verticalClearance, 0), new(0, -verticalClearance, 0), new(0, 0, sideClearance), new(0, 0, -sideClearance)];
        if (probes.Any(probe => GetPiecesOnEditedLayer(position + probe).Any()))
        {
            return false;
        }
        if (!MapEditorMgr.ins.EnableAutoGrid || _models.GetModel(id) is not { } model)
        {
            return true;
        }
        var snapped = Snapping.SnapToNeighbors(position, model, Pieces);
        // Gates and bridges don't cover their own position, so positions are compared too.
        return !GetPiecesOnEditedLayer(snapped)
            .Concat(Pieces.Where(other => other.transform.parent == EditorLayerMgr.ins.GetCurLayerTransform() && IsAt(other, snapped)))
            .Any(other => GetPieceTypeId(other.gameObject) == id);
    }

    /// <summary>Call this for a new piece: snaps ground, and with the grid switched on any piece, and updates the edges of the ground around it.</summary>
    public void OnPostCreateObject(GameObject piece)
    {
        if ((MapEditorMgr.ins.EnableAutoGrid || IsGridObject(piece)) && piece.GetComponent<MapObjectBase>() is { } mapObject)
        {
            piece.transform.position = Snapping.SnapToNeighbors(piece.transform.position, mapObject, Pieces);
            Snapping.MoveLoosePieceToNeighbor(mapObject, Pieces);
        }
        RefreshAround(piece);
    }

    /// <summary>Call this when the player has moved a piece: snaps it, and updates the edges of the ground.</summary>
    public void OnEndMoveObject(GameObject? piece)
    {
        if (piece != null && piece.GetComponent<MapObjectBase>() is { } mapObject)
        {
            ModifyPiece(piece, () => piece.transform.position = Snapping.ToHalfUnits(mapObject));
        }
    }

    /// <summary>Changes a piece, and updates the edges of the ground where it was and where it is now.</summary>
    public void ModifyPiece(GameObject piece, Action change)
    {
        var formerNeighbors = IsGridObject(piece) && piece.GetComponent<MapObjectBase>() is { } cell ? _edges.GetNeighbors(cell).ToArray() : [];
        change();
        Array.ForEach(formerNeighbors, _edges.Refresh);
        RefreshAround(piece);
    }

    /// <summary>Updates the edges of the ground around a piece that was added or removed.</summary>
    public void RefreshAround(GameObject piece)
    {
        if (!IsGridObject(piece) || piece.GetComponent<MapObjectBase>() is not { } cell)
        {
            return;
        }
        if (piece.activeSelf)
        {
            _edges.Refresh(cell);
        }
        foreach (var other in _edges.GetNeighbors(cell))
        {
            _edges.Refresh(other);
        }
    }

    /// <summary>The visible object that a click selects: start and weapon points first, then pieces on the edited layer, then the frontmost piece.</summary>
    public MapObjectBase? Pick(Vector3 point)
    {
        var layer = EditorLayerMgr.ins.GetCurLayerTransform();
        return ObjectsAt(point)
            .Where(mapObject => mapObject.transform.parent == layer || !FillsView(mapObject))
            .OrderByDescending(static mapObject => mapObject is MapPoint)
            .ThenByDescending(mapObject => mapObject.transform.parent == layer)
            .ThenBy(mapObject => mapObject.GetDepth(point))
            .ThenByDescending(static mapObject => mapObject.transform.GetSiblingIndex())
            .FirstOrDefault();
    }

    public IEnumerable<MapObjectBase> ObjectsAt(Vector3 point) => Objects.Where(mapObject => mapObject.gameObject.activeInHierarchy && mapObject.Covers(point));

    public void SetSpawnPointVisible(bool visible) => SetVisible(SpawnPoints, visible);

    public void SetWeaponSpawnPointVisible(bool visible) => SetVisible(WeaponPoints, visible);

    /// <summary>Highlights all pieces and points, or ends their highlighting.</summary>
    public void SetBrightAll(bool bright)
    {
        foreach (var mapObject in Objects)
        {
            mapObject.SetBright(bright);
        }
    }

    /// <summary>False, with the reason, if the map can't be played. Of overlapping pieces the first is highlighted.</summary>
    public bool CanGoStartPreview(out string error)
    {
        // The Chinese texts are keys of the translation tables.
        error = "场景物件不能为空";
        if (!Pieces.Any(static piece => piece is MapObject))
        {
            return false;
        }
        error = "您当前物体有重叠,请检查关卡!";
        SetBrightAll(false);
        if (Pieces.Concat(SpawnPoints).Concat(WeaponPoints).FirstOrDefault(static mapObject => mapObject.CheckConflict()) is not { } wrong)
        {
            return true;
        }
        wrong.SetBright(true);
        return false;
    }

    public void PlayClickEffect(Vector3 position) => _effects.Play(position);

    /// <summary>Writes the map as JSON, which is also kept in <see cref="record_json"/>.</summary>
    /// <param name="mergeColliders">Whether adjoining ground cells share colliders, for playing.</param>
    public string SerializeToJson(bool mergeColliders = false)
    {
        var map = MapWriter.Write(this);
        if (mergeColliders)
        {
            TerrainMerge.Merge(map);
        }
        return record_json = map.ToShortJson();
    }

    protected override void Awake()
    {
        base.Awake();
        Edited = EditedMap.CurrentOrNew();
        if (!Edited.IsSuspended)
        {
            // Resets the tools and the selection, since the last map's theme may have had other pieces.
            EditorSession.StartNew();
        }
        var models = new GameObject("Models");
        models.SetActive(false);
        models.transform.SetParent(transform.parent, false);
        _models = new PieceModels(models.transform);
        _edges = new GroundEdges(this);
    }

    /// <summary>Sets all pieces and points aside for test play, so that they outlive the scene.</summary>
    internal SuspendedMap Suspend() => new(transform, Objects, Source);

    protected override void Start()
    {
        if (Edited.TakeSuspended() is { } suspended)
        {
            suspended.Restore(transform);
            _objects.AddRange(suspended.Objects);
            Source = suspended.LoadedMap;
            if (SerializeToJson(mergeColliders: true) == Edited.SavedJson)
            {
                // It may have been saved during the test play, with another name.
                Edited.MarkAsSaved(this);
            }
        }
        else
        {
            var document = Edited.Document?.Map;
            Source = document ?? new() { theme = MapEditorConfig.CurrentSelectTheme };
            new MapReader(this).Read(Source, document is null);
            // Documents from elsewhere may lack the edges of the ground. Inner cells have none anyway.
            var withoutEdges = Pieces.Where(static piece => piece.GetComponent<GroundCell>() is { variant: 0 });
            foreach (var cell in withoutEdges.Take(PieceLimits.GetMaxInMatch(PieceCategory.Ground)).ToArray())
            {
                _edges.Refresh(cell);
            }
            Edited.MarkAsSaved(this);
        }
        SetSpawnPointVisible(MapEditorMgr.ins.CurrentStep == MapEditorStep.SpawnPoint);
        SetWeaponSpawnPointVisible(MapEditorMgr.ins.CurrentStep == MapEditorStep.WeaponSpawn);
    }

    private static bool IsBelow(Bounds piece, Vector3 start) => piece.min.z <= start.z && start.z <= piece.max.z && piece.min.y < start.y;

    private static bool IsAt(MapObjectBase piece, Vector3 position) => Vector3.Distance(piece.transform.position with { x = position.x }, position) < 0.01f;

    private EndlessPicture? FindBackdrop(int id) =>
        _models.GetModel(id)?.GetComponentInChildren<EndlessPicture>(true) is { defaultLayer: > 0 } picture ? picture : null;

    private static void SetVisible(IEnumerable<MapObjectBase> mapObjects, bool visible)
    {
        foreach (var mapObject in mapObjects)
        {
            mapObject.gameObject.SetActive(visible);
        }
    }

    private IEnumerable<MapObjectBase> GetPiecesOnEditedLayer(Vector3 point) =>
        ObjectsAt(point).Where(static mapObject => mapObject.transform.parent == EditorLayerMgr.ins.GetCurLayerTransform() && !FillsView(mapObject));
}
