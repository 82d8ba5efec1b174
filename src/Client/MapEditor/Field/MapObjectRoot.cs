using System.Globalization;
using Client.Core;
using Client.Data;
using Client.MapObjects;
using Client.Maps;

namespace Client.MapEditor;

/// <summary>
/// Holds the map that is being built: its layers with the placed pieces, the start points and the weapon points. What is erased stays here,
/// switched off, as long as it can come back.
/// </summary>
public sealed class MapObjectRoot : SceneSingleton<MapObjectRoot>
{
    /// <summary>With the gap, each fighter of a new arena begins as near to a weapon.</summary>
    private const float FirstWeapon = -8.5f;
    private const int WeaponGap = 5;
    private const float Cell = 1;

    private readonly List<MapObjectBase> _things = [];
    private readonly ClickEffects _effects = new();
    private PieceModels _models = null!;
    private EdgeTiles _tiles = null!;

    /// <summary>The map that the editor begins with; null for a new one.</summary>
    public static MapEditorStroageData? data => EditedMap.Current?.Document;

    /// <summary>The text of the map as it was written last, for test play and pictures. It outlives the editor.</summary>
    public static string record_json
    {
        get => MatchTicket.Roomless.MapJson;
        set => MatchTicket.Roomless = MatchTicket.Roomless with { MapJson = value };
    }

    /// <summary>The map that stands here, also when another one is about to open.</summary>
    [NotCopied] internal EditedMap Edited { get; private set; } = null!;

    /// <summary>The document that the map came from, with what the editor doesn't know of.</summary>
    [NotCopied] internal Serializable.Map Source { get; private set; } = new();

    /// <summary>Everything that the scene still has, also what is erased.</summary>
    public IEnumerable<MapObjectBase> Things => _things.Where(static thing => thing != null);

    public IEnumerable<MapObjectSpawnPoint> SpawnPoints => Things.OfType<MapObjectSpawnPoint>();

    public IEnumerable<MapObjectWeaponSpawnPoint> WeaponPoints => Things.OfType<MapObjectWeaponSpawnPoint>();

    /// <summary>What belongs to the map now, in the order of the document. A hidden layer belongs to it too.</summary>
    public IEnumerable<MapObjectBase> Pieces =>
        EditorLayerMgr.ins.layers.Where(static layer => layer != null).OrderBy(static layer => layer!.GetSiblingIndex())
            .SelectMany(static layer => layer!.Cast<Transform>()).Where(static child => child.gameObject.activeSelf)
            .Select(static child => child.GetComponent<MapObjectBase>()).OfType<MapObjectBase>();

    /// <summary>Something to land on lies below a player's start: whoever has none begins beside those who do.</summary>
    public bool HasGroundForPlayers => SpawnPoints.Any(start => Pieces.Any(piece => piece is MapObject && IsBelow(piece.Bounds, start.transform.position)));

    /// <summary>Cells that join to ground.</summary>
    public static bool IsGridObjectById(int id) => TerrainMerge.IsGround(id);

    public static bool IsGridObject(GameObject piece) => IsGridObjectById(IdOf(piece));

    /// <summary>The number of a piece's component; 0 for anything else.</summary>
    public static int IdOf(GameObject? piece) => piece != null && int.TryParse(piece.name, CultureInfo.InvariantCulture, out var id) ? id : 0;

    internal int Count(PieceKind kind) => kind switch
    {
        PieceKind.Ground => GetGridMapObjectCount(),
        PieceKind.Solid => GetNormalMapObjectCount(),
        _ => Pieces.Count(piece => piece is MapObjectDecorate && GameConfig.instance.GetComponentConfig(piece.name) is { } known && PieceKinds.KindOf(known) == kind),
    };

    public int GetNormalMapObjectCount() => Pieces.Count(static piece => piece is MapObject && !IsGridObject(piece.gameObject));

    public int GetGridMapObjectCount() => Pieces.Count(static piece => IsGridObject(piece.gameObject));

    /// <summary>How large pieces of a component are; null for one that there isn't.</summary>
    public Vector3? SizeOf(int id) => _models.ShapeOf(id)?.size;

    /// <summary>Null for a component that there isn't. It stands where its template stands.</summary>
    public GameObject? CreateObjectById(int id, Transform? parent)
    {
        var piece = _models.Make(id, parent == null ? transform : parent);
        CheckAddObject(piece);
        return piece == null ? null : piece.gameObject;
    }

    public void CheckAddObject(MapObjectBase? thing)
    {
        if (thing != null)
        {
            _things.Add(thing);
        }
    }

    public void DestroyObjectImmediate(GameObject thing)
    {
        _things.RemoveAll(known => known == null || known.gameObject == thing);
        DestroyImmediate(thing);
    }

    /// <summary>Hills and the like fill the whole picture: each has its own layer behind the ground, and is there once.</summary>
    public bool IsBackdrop(int id) => HomeOf(id) is not null;

    /// <summary>The number of the layer that a new piece goes to.</summary>
    public int LayerFor(int id) => HomeOf(id)?.homeLayer ?? EditorLayerMgr.ins.curEditLayer;

    /// <summary>A picture that fills the whole view: one can't click beside it.</summary>
    public static bool IsEverywhere(MapObjectBase thing) => thing.GetComponentInChildren<EndlessPicture>(true) != null;

    /// <summary>Null when the map has it already.</summary>
    /// <param name="newLayer">The number of the layer that was made for it; 0 when there was one.</param>
    public GameObject? AddBackdrop(int id, out int newLayer)
    {
        newLayer = 0;
        var layers = EditorLayerMgr.ins;
        var home = HomeOf(id)!;
        if (!layers.IsUsed(home.homeLayer))
        {
            var edited = layers.curEditLayer;
            // The farther away, the less it moves with the camera.
            layers.CreateLayer(home.homeLayer, Math.Min(1, 0.1f * home.homeLayer), Math.Min(1, 0.4f + home.homeLayer / 15f));
            layers.SelectLayer(edited);
            newLayer = home.homeLayer;
        }
        var layer = layers.GetLayerByIndex(home.homeLayer)!;
        if (layer.Cast<Transform>().Any(child => child.gameObject.activeSelf && IdOf(child.gameObject) == id) || CreateObjectById(id, layer) is not { } made)
        {
            return null;
        }
        made.transform.position = new Vector3(layer.position.x, home.homeHeight, 0);
        return made;
    }

    /// <summary>Whether a piece may be placed there: on nothing else of its layer, and not twice into one cell.</summary>
    public bool OnPreCreateObject(Vector3 place, int id, float widthOffset, float heightOffset)
    {
        if (id < 1)
        {
            return false;
        }
        Vector3[] probes = [new(0, heightOffset, 0), new(0, -heightOffset, 0), new(0, 0, widthOffset), new(0, 0, -widthOffset)];
        if (probes.Any(probe => OnEditedLayer(place + probe).Any()))
        {
            return false;
        }
        if (!MapEditorMgr.ins.EnableAutoGrid || _models.ModelOf(id)?.GetComponent<MapObjectBase>() is not { } model)
        {
            return true;
        }
        var home = HomeNear(place, model);
        // Gates and bridges don't cover their own place.
        return !OnEditedLayer(home).Concat(Pieces.Where(other => other.transform.parent == EditorLayerMgr.ins.GetCurLayerTransform() && IsAt(other, home)))
            .Any(other => IdOf(other.gameObject) == id);
    }

    /// <summary>A new piece stands: it takes its place in the grid, and the ground joins.</summary>
    public void OnPostCreateObject(GameObject piece)
    {
        if ((MapEditorMgr.ins.EnableAutoGrid || IsGridObject(piece)) && piece.GetComponent<MapObjectBase>() is { } thing)
        {
            piece.transform.position = HomeNear(piece.transform.position, thing);
            MeetLoose(thing);
        }
        RefreshAround(piece);
    }

    /// <summary>A piece has been moved by hand.</summary>
    public void OnEndMoveObject(GameObject? piece)
    {
        if (piece != null && piece.GetComponent<MapObjectBase>() is { } thing)
        {
            ChangeAt(piece, () => piece.transform.position = Snapping.ToHalves(ShapeOf(thing), piece.transform.position));
        }
    }

    /// <summary>Moves a piece; the ground closes where it was and joins where it comes to.</summary>
    public void ChangeAt(GameObject piece, Action change)
    {
        var before = IsGridObject(piece) && piece.GetComponent<MapObjectBase>() is { } cell ? _tiles.Around(cell).ToArray() : [];
        change();
        Array.ForEach(before, _tiles.Refresh);
        RefreshAround(piece);
    }

    /// <summary>The ground at a piece that has come or gone finds its edges again.</summary>
    public void RefreshAround(GameObject piece)
    {
        if (!IsGridObject(piece) || piece.GetComponent<MapObjectBase>() is not { } cell)
        {
            return;
        }
        if (piece.activeSelf)
        {
            _tiles.Refresh(cell);
        }
        foreach (var other in _tiles.Around(cell))
        {
            _tiles.Refresh(other);
        }
    }

    /// <summary>What can be seen at a point and be touched there: what is edited first, then what lies in front.</summary>
    public MapObjectBase? Pick(Vector3 point)
    {
        var layer = EditorLayerMgr.ins.GetCurLayerTransform();
        return PiecesAt(point)
            .Where(thing => thing.transform.parent == layer || !IsEverywhere(thing))
            .OrderByDescending(static thing => thing is MapPoint)
            .ThenByDescending(thing => thing.transform.parent == layer)
            .ThenBy(thing => thing.FrontAt(point))
            .ThenByDescending(static thing => thing.transform.GetSiblingIndex())
            .FirstOrDefault();
    }

    public IEnumerable<MapObjectBase> PiecesAt(Vector3 point) => Things.Where(thing => thing.gameObject.activeInHierarchy && thing.Covers(point));

    public void SetSpawnPointVisible(bool visible) => SetVisible(SpawnPoints, visible);

    public void SetWeaponSpawnPointVisible(bool visible) => SetVisible(WeaponPoints, visible);

    public void SetBrightAll(bool bright)
    {
        foreach (var thing in Things)
        {
            thing.SetBright(bright);
        }
    }

    /// <summary>False with the reason when the map can't be tried out. Of things that lie over each other the first is shown.</summary>
    public bool CanGoStartPreview(out string error)
    {
        error = "场景物件不能为空";
        if (!Pieces.Any(static piece => piece is MapObject))
        {
            return false;
        }
        error = "您当前物体有重叠,请检查关卡!";
        if (Pieces.Concat(SpawnPoints).Concat(WeaponPoints).FirstOrDefault(static thing => thing.CheckConflict()) is not { } wrong)
        {
            return true;
        }
        wrong.SetBright(true);
        return false;
    }

    public void PlayClickEffect(Vector3 place) => _effects.Play(place);

    /// <summary>Writes the map down and keeps the text.</summary>
    public string SerializeToJson(bool merged = false)
    {
        var map = MapWriter.Write(this);
        if (merged)
        {
            TerrainMerge.Merge(map);
        }
        return record_json = map.ToShortJson();
    }

    protected override void Awake()
    {
        base.Awake();
        Edited = EditedMap.CurrentOrNew();
        if (!Edited.IsHeld)
        {
            // However the last map was left: its theme may have had other pieces.
            EditorWork.Begin();
        }
        var shelf = new GameObject("Models");
        shelf.SetActive(false);
        shelf.transform.SetParent(transform.parent, false);
        _models = new PieceModels(shelf.transform);
        _tiles = new EdgeTiles(this);
    }

    /// <summary>Puts all that stands here aside for a test; nothing of it is lost with the scene.</summary>
    internal HeldMap Hold() => new(transform, Things, Source);

    protected override void Start()
    {
        if (Edited.TakeHeld() is { } held)
        {
            held.PutBack(transform);
            _things.AddRange(held.Things);
            Source = held.Source;
        }
        else
        {
            BeginMap();
            Edited.Settle(this);
        }
        SetSpawnPointVisible(MapEditorMgr.ins.CurrentStep == MapEditorStep.SpawnPoint);
        SetWeaponSpawnPointVisible(MapEditorMgr.ins.CurrentStep == MapEditorStep.WeaponSpawn);
    }

    private static bool IsBelow(Bounds piece, Vector3 start) => piece.min.z <= start.z && start.z <= piece.max.z && piece.min.y < start.y;

    private static bool IsAt(MapObjectBase piece, Vector3 place) => Vector3.Distance(piece.transform.position with { x = place.x }, place) < 0.01f;

    private void BeginMap()
    {
        if (Edited.Document?.Map is { } map)
        {
            Source = map;
            Build(map);
        }
        else
        {
            Source = new() { theme = MapEditorConfig.CurrentSelectTheme };
            EditorLayerMgr.ins.CreateLayer(LayerMgr.TERRAIN_LAYER_INDEX, 1, 1);
            AddPoints([], null);
        }
    }

    /// <summary>
    /// Where in the grid a new piece comes. Whoever clicks where the top of a tree or a gate shall be means one that stands on the ground below, however
    /// high that lies, not one that floats; and where a lantern shall be, one that hangs from what is above it. Nor does whoever clicks right above the
    /// ground mean a ball or a cannon that is half in it. Plates and cells of ground keep to the grid.
    /// </summary>
    private Vector3 HomeNear(Vector3 place, MapObjectBase piece)
    {
        var shape = ShapeOf(piece);
        var (home, foot) = (Snapping.ToGrid(shape, place), Snapping.FootOf(shape));
        if (foot != 0 && shape.size.y < Cell + 0.01f)
        {
            return home;
        }
        var around = Pieces.Where(other => other is MapObject && other != piece).SelectMany(other => other.Shape.SpansAt(other.transform, place.z, home.z)).ToArray();
        if (piece is MapObjectDecorate && Snapping.Hangs(shape))
        {
            if (Nearest(around.Select(span => (span.Here.Bottom - place.y, span.Beside.Bottom)), shape.size.y) is { } ceiling)
            {
                return home with { y = ceiling };
            }
            foot = shape.min.y;
        }
        var reach = foot == 0 ? Math.Max(Cell, shape.size.y) : Cell;
        return home with { y = Nearest(around.Select(span => (place.y - span.Here.Top, span.Beside.Top - foot)), reach) ?? home.y };

        static float? Nearest(IEnumerable<(float Way, float Height)> surfaces, float reach) =>
            surfaces.Where(surface => 0 <= surface.Way && surface.Way < reach).OrderBy(static surface => surface.Way)
                .Select(static surface => (float?)surface.Height).FirstOrDefault();
    }

    /// <summary>
    /// Crates and bombs are larger than a cell. With one in each they would burst apart as soon as the fight begins, so in rows and piles they touch,
    /// unless that leads into something else. What stands still keeps its place in the grid.
    /// </summary>
    private void MeetLoose(MapObjectBase piece)
    {
        if (!IsLoose(piece))
        {
            return;
        }
        var others = Pieces.Where(other => other is MapObject && other != piece && other.transform.parent == piece.transform.parent)
            .ToLookup(IsLoose, static other => other.Bounds);
        foreach (var (along, across) in (ReadOnlySpan<(Vector3, Vector3)>)[(Vector3.forward, Vector3.up), (Vector3.up, Vector3.forward)])
        {
            var own = piece.Bounds;
            var row = others[true].Where(other => Math.Abs(Vector3.Dot(own.center - other.center, across))
                < Vector3.Dot(Vector3.Max(own.extents, other.extents), across)).ToArray();
            piece.transform.position += along * row.Select(other =>
            {
                var (distance, touching) = (Vector3.Dot(own.center - other.center, along), Vector3.Dot(own.extents + other.extents, along));
                return (Way: Math.Sign(distance) * touching - distance, Gap: Math.Abs(distance) - touching);
            }).Where(static other => other.Gap < 0.5f).Select(static other => other.Way).OrderBy(Math.Abs)
                .FirstOrDefault(way => !row.Concat(others[false]).Any(new Bounds(own.center + way * along, own.size * 0.95f).Intersects));
        }
    }

    private static bool IsLoose(MapObjectBase piece) =>
        GameConfig.instance.GetComponentConfig(piece.name) is { group_id: (int)MapEditorComponentType.Fragile, id: var id }
            && MapLoader.ins?.LoadMapObjectById(id)?.GetComponent<Rigidbody>() is { isKinematic: false };

    /// <summary>What it covers, seen from its own place.</summary>
    private static Bounds ShapeOf(MapObjectBase thing) => new(thing.Bounds.center - thing.transform.position, thing.Bounds.size);

    private EndlessPicture? HomeOf(int id) => _models.ModelOf(id)?.GetComponentInChildren<EndlessPicture>(true) is { homeLayer: > 0 } picture ? picture : null;

    private static void SetVisible(IEnumerable<MapObjectBase> things, bool visible)
    {
        foreach (var thing in things)
        {
            thing.gameObject.SetActive(visible);
        }
    }

    private IEnumerable<MapObjectBase> OnEditedLayer(Vector3 point) =>
        PiecesAt(point).Where(static thing => thing.transform.parent == EditorLayerMgr.ins.GetCurLayerTransform() && !IsEverywhere(thing));

    private void Build(Serializable.Map map)
    {
        AddPoints(map.spawn.points, map.weapon_spawn_points);
        var layers = EditorLayerMgr.ins;
        foreach (var layer in map.layers)
        {
            layers.CreateLayer(new MapEditorStroageData.MapLayerData
            { layerIndex = layer.layerIndex, moveFactorX = layer.moveFactorX, moveFactorY = layer.moveFactorY });
        }
        layers.RefreshData();
        layers.SelectLayer(LayerMgr.TERRAIN_LAYER_INDEX);
        // Now, and not while somebody builds: a layer that comes without a step would take the number of one that is taken back.
        layers.GetCurLayerTransform();
        if (map.objects.Concat(map.terrain).Count(piece => !Place(piece)) is > 0 and var missing)
        {
            Debug.LogWarning($"The map has {missing} pieces that can't be shown. They stay in the map.");
        }
        // Whoever has written the map may have said nothing of edges. Inner cells have none anyway.
        foreach (var cell in Pieces.Where(static piece => piece.GetComponent<GridCell>() is { variant: 0 }).Take(PieceKinds.MostOf(PieceKind.Ground)).ToArray())
        {
            _tiles.Refresh(cell);
        }
    }

    /// <summary>False for a piece that can't be shown: something invisible keeps its place.</summary>
    private bool Place(Serializable.MapObject piece)
    {
        var layer = piece.layerIndex is >= 1 and <= LayerMgr.MAX_LAYER_COUNT ? EditorLayerMgr.ins.GetLayerByIndex(piece.layerIndex) : null;
        layer = layer != null ? layer : EditorLayerMgr.ins.GetCurLayerTransform();
        var isSound = PlayableMap.IsSound(piece);
        var placed = isSound && int.TryParse(piece.prefab, CultureInfo.InvariantCulture, out var id) ? CreateObjectById(id, layer) : null;
        var isShown = placed != null;
        if (placed == null)
        {
            placed = new GameObject(isSound ? piece.prefab : "Missing", [typeof(MissingPiece)]);
            placed.transform.SetParent(layer, false);
            CheckAddObject(placed.GetComponent<MissingPiece>());
        }
        if (isSound)
        {
            piece.transform.Emplace(placed.transform);
        }
        placed.GetComponent<GridCell>()?.Show(piece.decorateIndex);
        placed.GetComponent<MapObjectBase>()!.Stored = new StoredPiece(piece, placed.transform);
        return isShown;
    }

    private void AddPoints(List<Serializable.Vector3> starts, Serializable.WeaponSpawnPoints? weapons)
    {
        for (var i = 0; i < Serializable.SpawnPoints.SPAWN_POINT_COUNT; i++)
        {
            AddPoint<MapObjectSpawnPoint>("OneSpawnPoint", i < starts.Count ? starts[i] : UsualStart(i)).SetLabel(i + 1, $"{i + 1}P");
        }
        var usual = MapEditorConfig.CurrentMapGameMode == MapGameMode.Parkour ? 20 : 4;
        var given = weapons?.points.Count ?? 0;
        for (var i = 0; i < Math.Max(usual, given); i++)
        {
            var point = AddPoint<MapObjectWeaponSpawnPoint>("OneWeaponSpawnPoint", i < given ? weapons!.points[i] : UsualWeaponPlace(i));
            point.SetLabel(i + 1, (i + 1).ToString(CultureInfo.InvariantCulture));
            point.IsSelected = false;
            point.IsSpare = weapons is not null && i >= given;
            if (weapons is not null && i < weapons.ids.Count)
            {
                point.weapon_ids = [.. weapons.ids[i].ids];
            }
        }
    }

    /// <summary>
    /// As high as can be without the keys above hiding anybody's name when the map is tried out, and above the middle of cells: drawn ground never
    /// ends right below. Runners begin at the left: wherever one puts the finish, nobody starts behind it. But not where panels lie over the map:
    /// the first ground is drawn beside them. Near to each other, so that nobody has won before the start.
    /// </summary>
    private static Vector3 UsualStart(int number) =>
        MapEditorConfig.CurrentMapGameMode == MapGameMode.Parkour ? new(0, 5, 10.5f - 2 * number) : new(0, 4.5f, 5 * number - 7.5f);

    /// <summary>In a row to the left; what would lie beyond the border begins another row above.</summary>
    private static Vector3 UsualWeaponPlace(int number)
    {
        var perRow = (int)((EditorEdges.Current.Left - FirstWeapon - 1) / WeaponGap) + 1;
        return new Vector3(0, 3 + number / perRow * WeaponGap, FirstWeapon + number % perRow * WeaponGap);
    }

    private T AddPoint<T>(string template, Vector3 place) where T : MapPoint
    {
        var point = Instantiate(MapLoader.ins!.LoadEditorV1(template)!, transform).GetComponent<T>()!;
        point.transform.position = place;
        point.Shape = new PieceShape([PieceShape.Box(Vector2.zero, new(1.2f, 1.6f))], Quaternion.identity);
        CheckAddObject(point);
        return point;
    }
}
