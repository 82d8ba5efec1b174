/*
 * Operates the map editor much like a player: Open starts it, Click and Cell press buttons, and
 * MapEditorInputMgr receives presses and drags at positions in the map. Results are read from the
 * map's objects, the palette and the messages that FakeScriptHost records. The order of steps
 * matters, since the chosen tool, piece and weapon point carry over from one click to the next.
 * The open map, its border and the switch for conflict checks are static, so Dispose resets them
 * before the base class shuts down the engine.
 */
using Client.Data;
using Client.MapEditor;
using Client.Maps;
using Client.Tests.Core;
using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Tests.MapEditor;

public sealed class EditorPanelTests : GameTest
{
    /// <summary>
    /// A piece's id also identifies its cell in the palette, and is the name of the piece in the
    /// map.
    /// </summary>
    private const int Crate = 11001;
    private const int Ground = 14004;

    public override void Dispose()
    {
        EditedMap.Close();
        MapEditorStroageData.ResetEdgeBox();
        DevConfig.MapEditorDisableAllConflictCheck = true;
        base.Dispose();
    }

    [Theory]
    [InlineData(MapGameMode.Normal, 8)]
    [InlineData(MapGameMode.Parkour, 24)]
    public void NewMapPointsLieInsideBorder(MapGameMode mode, int count)
    {
        Open(mode);
        var (edges, points) = (EditorEdges.PartVisibleInMatch, MapObjectRoot.ins!.WeaponPoints.Concat<MapPoint>(MapObjectRoot.ins.SpawnPoints).ToArray());
        Assert.Equal(count, points.Length);
        // The map extends along z, and Left is the end with the larger value, so Right is the
        // lower limit.
        Assert.All(points, point => Assert.InRange(point.Bounds.max.z, edges.Right, edges.Left));
        // Points stand in the middle of a unit, like 2.5 or -3.5. The remainder of a negative
        // number is negative, hence Abs.
        Assert.All(points, static point => Assert.Equal(0.5f, Math.Abs(point.transform.position.z % 1)));
        Assert.All(points, point =>
            Assert.DoesNotContain(points, other => other != point && PieceShape.Overlap(point.Shape, point.transform, other.Shape, other.transform)));
    }

    /// <summary>
    /// The ground is placed at 0.5 first. A crate at the same position collides with it, and one at
    /// -60 is beyond the border.
    /// </summary>
    [Theory]
    [InlineData(0.5f, "Something else is in the way here")]
    [InlineData(-60, "Nobody gets past the white line. Move it with the blue buttons!")]
    public void PlacementProblemShowsReason(float position, string reason)
    {
        Open(MapGameMode.Parkour);
        using var scripts = new FakeScriptHost();
        var tools = MapEditorInputMgr.ins;
        foreach (var (pieceId, z) in new[] { (Ground, 0.5f), (Crate, position) })
        {
            // Checked before each press, so in the second round it proves that the ground was
            // placed without this message.
            Assert.DoesNotContain($"ui.pop_msg({reason},True,True)", scripts.Calls);
            tools.currentSelectId = pieceId;
            tools.Press(new Vector3(0, 0.5f, z));
            tools.Release();
        }
        Assert.Contains($"ui.pop_msg({reason},True,True)", scripts.Calls);
    }

    [Fact]
    public void PaletteClicksApplyToSelectedPoint()
    {
        Open(MapGameMode.Normal);
        var tools = MapEditorInputMgr.ins;
        Click("btn_weapon_point");
        Cell(3).Click();
        // No point is selected yet, so the click in the palette must not give a weapon to any of
        // them.
        Assert.DoesNotContain(MapObjectRoot.ins!.WeaponPoints, point => point.HasAnyWeapon);
        var points = MapObjectRoot.ins.WeaponPoints.ToArray();
        tools.Press(points[0].transform.position);
        Cell(3).Click();
        // A click beside the weapon point doesn't deselect it.
        tools.Press(new Vector3(0, -6, 0));
        Cell(1).Click();
        Cell(3).Click();
        tools.Press(points[1].transform.position);
        // Badges belong to the selected point. The second one has no weapons, so the badge
        // disappears until the first is selected again.
        Assert.Null(Badge(1));
        tools.Press(points[0].transform.position);
        Assert.Equal("1", Badge(1));
        // The second click on weapon 3 removed it. Weapon 1 moves up to the first place, and -1
        // marks the empty ones.
        Assert.Equal([1, -1, -1, -1, -1], points[0].weapon_ids);

        // After placing points, the first click in the palette already selects a piece.
        Click("btn_player_point");
        Click("btn_fragile");
        Cell(Crate).Click();
        tools.Press(new Vector3(0, 2, 2));
        Assert.Equal(Crate.ToString(), Assert.Single(MapObjectRoot.ins.Pieces).name);

        // Ground can't be moved with the select tool; having drawn it last mustn't prevent other pieces from being picked up.
        var crate = MapObjectRoot.ins.Pieces.Single();
        Click("btn_grid");
        Cell(Ground).Click();
        tools.Press(new Vector3(0, 6, 6));
        Click("btn_finger");
        tools.Press(crate.Bounds.center);
        // These buttons copy the piece, delete the copy, and undo that.
        Click("btn_down");
        // Crate, ground and the copy. Deleting the copy leaves two, so the same count further down
        // shows that undo has brought it back.
        Assert.Equal(3, MapObjectRoot.ins.Pieces.Count());
        Click("btn_up");
        Click("btn_cancel");
        Assert.Equal(3, MapObjectRoot.ins.Pieces.Count());
        Assert.Empty(Errors);
    }

    [Fact]
    public void FullWeaponPointShowsNotice()
    {
        Open(MapGameMode.Normal);
        using var scripts = new FakeScriptHost();
        var point = MapObjectRoot.ins!.WeaponPoints.First();
        Click("btn_weapon_point");
        MapEditorInputMgr.ins.Press(point.transform.position);
        // Six different weapons are needed, one more than a point can hold.
        var cells = EngineApi.Object.FindObjectsOfType<OneMapObjectWeapon>().Select(static cell => new PaletteCell(cell)).ToArray();
        foreach (var cell in cells[..6])
        {
            // Runs before each click, including the sixth, so the notice can only come from that
            // last one.
            Assert.DoesNotContain(scripts.Calls, IsFull);
            cell.Click();
        }
        Assert.Single(scripts.Calls, IsFull);
        // Its weapons can still be removed.
        cells[0].Click();
        // The sixth weapon wasn't added, so removing one of the five leaves four.
        Assert.Equal(4, point.weapon_ids.Count(static weapon => weapon > 0));

        // Players know weapon points as crates.
        static bool IsFull(string call) => call.StartsWith("ui.pop_msg(This crate is full", StringComparison.Ordinal);
    }

    [Fact]
    public void ShortWeaponListCanGrow()
    {
        var point = new GameObject("Point").AddComponent<MapObjectWeaponSpawnPoint>();
        point.weapon_ids = [3];
        // The list has one place instead of five. Toggle puts the weapon in the second place, and
        // fills up the rest with -1.
        Assert.Equal(2, point.Toggle(7));
        Assert.Equal([3, 7, -1, -1, -1], point.weapon_ids);
    }

    [Fact]
    public void BlockingPiecesAreRedUntilMoved()
    {
        Open(MapGameMode.Normal);
        var (root, tools, start) = (MapObjectRoot.ins!, MapEditorInputMgr.ins, MapObjectRoot.ins!.SpawnPoints.First());
        // The crate only counts as blocking while this is off. Dispose turns it on again for other
        // tests.
        DevConfig.MapEditorDisableAllConflictCheck = false;
        tools.currentSelectId = Crate;
        tools.Press(start.transform.position);
        var crate = root.Pieces.Single();
        // The start point is hidden while pieces are placed.
        Assert.False(root.CanGoStartPreview(out _));
        Assert.Equal(Color.red, Outline(start));
        root.SetSpawnPointVisible(true);
        tools.SelectObject(crate.gameObject);
        Assert.False(root.CanGoStartPreview(out _));
        // Both still overlap, but the mark has moved: with the start point visible and the crate
        // selected, the crate is red and the start point no longer is.
        Assert.Equal((Color.red, false), (Outline(crate), Outline(start) == Color.red));
        // Far enough up to end the overlap, so the next check succeeds and the crate loses its red
        // outline.
        crate.transform.position += 9 * Vector3.up;
        Assert.True(root.CanGoStartPreview(out _));
        Assert.Equal(Color.white, Outline(crate));

        // The argument includes inactive children, as the start point is hidden at first.
        static Color Outline(MapObjectBase target) => target.GetComponentInChildren<LitRenderer>(true)!.outlineColor;
    }

    [Fact]
    public void UndoShowsWhatItRestores()
    {
        Open(MapGameMode.Parkour);
        var (root, tools, border) = (MapObjectRoot.ins!, MapEditorInputMgr.ins, MapEditorStroageData.Edges);
        var point = root.WeaponPoints.First();
        var position = point.transform.position;
        // Three changes follow that can be undone: moving the point, giving it weapon 3, and
        // widening the border. Selecting another point and switching to the pieces in between must
        // not count as steps of their own.
        Click("btn_weapon_point");
        tools.Press(position);
        tools.Drag(position + Vector3.up);
        tools.Release();
        Cell(3).Click();
        tools.Press(root.WeaponPoints.Last().transform.position);
        tools.Release();
        Click("btn_grid");
        Click("btn_width_left");
        EditorUndo.Undo();
        Assert.Equal(border, MapEditorStroageData.Edges);
        // The border was changed while pieces were being placed, so undoing it stays in that step,
        // where weapon points are hidden.
        Assert.Equal((MapEditorStep.MapObject, false), (MapEditorMgr.ins.CurrentStep, point.gameObject.activeSelf));
        EditorUndo.Undo();
        Assert.False(point.HasAnyWeapon);
        // This change was made in another step of the editor, so undo returns there and shows the
        // point again.
        Assert.Equal((MapEditorStep.WeaponSpawn, true), (MapEditorMgr.ins.CurrentStep, point.gameObject.activeSelf));
        Assert.Null(Badge(3));
        // Undo selects the weapon point that it changes.
        Assert.Equal(point, tools.CurrentSelectWeapon);
        EditorUndo.Undo();
        Assert.Equal(position, point.transform.position);
        // The first redo moves the point, the second gives it the weapon. The border stays as it
        // was.
        EditorUndo.Redo();
        EditorUndo.Redo();
        Assert.Equal(3, point.weapon_ids[0]);
        Assert.Empty(Errors);
    }

    [Fact]
    public void UndoDuringDragRevertsWholeDrag()
    {
        Open(MapGameMode.Normal);
        var (root, tools) = (MapObjectRoot.ins!, MapEditorInputMgr.ins);
        tools.currentSelectId = Crate;
        tools.Press(new Vector3(0, 2, 2));
        tools.Release();
        var crate = root.Pieces.Single().transform;
        var (position, rotation) = (crate.position, crate.rotation);
        tools.ChooseTool(TouchBehaviour.Select);
        // After Escape, the handle that is being dragged gets no more events.
        foreach (var isEscaped in new[] { false, true })
        {
            tools.SelectObject(crate.gameObject);
            var handles = MapEditorUIMgr.ins!.GetPanel<UIPanelMapEditorOperation>()!;
            handles.OnBeginChildDrag(1);
            // No end of the drag is reported in either round, so undo has to work with a drag that
            // is still open.
            handles.OnChildDrag(new Vector2(600, 500));
            // Makes sure that the drag did something, or the comparison after the undo would prove
            // nothing.
            Assert.NotEqual(rotation, crate.rotation);
            // However far away the handles of a small piece are, it rotates around its own end.
            Assert.Equal(0, Vector3.Distance(position, crate.position), 0.6f);
            if (isEscaped)
            {
                tools.ClearSelectObject();
            }
            EditorUndo.Undo();
            Assert.Equal((position, rotation), (crate.position, crate.rotation));
        }

        tools.Press(position);
        tools.Drag(position + Vector3.up);
        EditorUndo.Undo();
        // The drag is already undone. Letting go afterwards must neither move the crate again nor
        // add another one.
        tools.Release();
        Assert.Equal(position, Assert.Single(root.Pieces).transform.position);
        // With the drags undone, this takes back the placing of the crate itself, and redo
        // restores it.
        EditorUndo.Undo();
        EditorUndo.Redo();
        Assert.Single(root.Pieces);
    }

    /// <summary>
    /// The expected values fit a border that starts at 44.87 and moves by 2 per step: 2 steps give
    /// 48.87, and -10 give 24.87. With -11 it would be 22.87, which is refused entirely, so it
    /// stays at 44.87. Input that isn't a number counts as one step, which gives 46.87.
    /// </summary>
    [Theory]
    [InlineData("2", 48.87f)]
    [InlineData("-11", 44.87f)]
    [InlineData("-10", 24.87f)]
    [InlineData("NaN", 46.87f)]
    [InlineData("", 46.87f)]
    public void BordersNeverShrinkBelowCameraView(string steps, float expected)
    {
        Open(MapGameMode.Parkour);
        // Several fields have this name, so the parent identifies the right one.
        var field = All<InputField>("InputField").Single(field => field.transform.parent!.name == "WidthHeight");
        field.text = steps;
        field.onEndEdit!.Invoke(steps);
        Click("btn_width_left");
        Assert.Equal(expected, MapEditorStroageData.Edges.Left, 3);
    }

    /// <summary>
    /// An empty field means normal speed, 1. Text that isn't a number and the excessive 2 leave the
    /// earlier 0.5 in place.
    /// </summary>
    [Theory]
    [InlineData("0.25", 0.25f)]
    [InlineData("-", 0.5f)]
    [InlineData("", 1)]
    [InlineData("2", 0.5f)]
    public void LayerSpeedFieldRejectsInvalidInput(string typed, float expected)
    {
        Open(MapGameMode.Normal);
        EditorLayerMgr.ins.CreateBackDecLayer();
        // The new layer's number isn't known here, so this looks for the first one in use.
        var layer = Enumerable.Range(1, 20).First(EditorLayerMgr.ins.HasLayer);
        EditorLayerMgr.ins.SelectLayer(layer);
        // Differs from 1, so that a value that was kept can be told from one that was reset.
        EditorLayerMgr.ins.SetMoveFactor(0.5f, 0.5f);
        Click("btn_layer_property");
        All<InputField>("input_Xspeed").Single().text = typed;
        Click("btnSave");
        var saved = EditorLayerMgr.ins.GetLayerDataByIndex(layer)!;
        Assert.Equal((expected, 0.5f), (saved.moveFactorX, saved.moveFactorY));
    }

    /// <summary>
    /// The handle starts 2 away from the fixed one, so the scale is the new distance divided by 2,
    /// within 1 and 4: a distance of 4 gives 2, and 100 gives 4 instead of 50. Moving it up by 0.1
    /// tilts the piece by 2.86 degrees, which snapping turns into 0. When snapping, a drag to the
    /// side only rotates, so 2.2 keeps scale 1, while the same distance straight ahead gives 1.1.
    /// </summary>
    [Theory]
    [InlineData(0, 4, false, 2, 0)]
    [InlineData(0, 100, false, 4, 0)]
    [InlineData(0, 0, false, 1, 0)]
    [InlineData(2, 0, false, 1, 90)]
    [InlineData(0.1f, 2, false, 1, 2.86f)]
    [InlineData(0.1f, 2, true, 1, 0)]
    [InlineData(2.2f, 0, false, 1.1f, 90)]
    [InlineData(2.2f, 0, true, 1, 90)]
    [InlineData(0, 2.2f, true, 1.1f, 0)]
    public void HandleRotatesAndScalesWithinLimits(float y, float z, bool isSnapping, float scale, float tilt)
    {
        var piece = new GameObject("Piece").transform;
        piece.position = new Vector3(0, 0, 1);
        new RotateAndScaleDrag(piece, Vector3.zero, new Vector3(0, 0, 2)).RotateAndScale(piece, new Vector3(0, y, z), isSnapping);
        Assert.Equal(scale, piece.localScale.z, 0.01f);
        Assert.Equal(tilt, Vector3.Angle(Vector3.forward, piece.forward), 0.05f);
        // Its position rotates by the same angle around the other handle.
        Assert.Equal(tilt, Vector3.Angle(Vector3.forward, piece.position), 0.05f);
    }

    /// <summary>Otherwise the whole view would be rendered in each frame, even when nothing changes.</summary>
    [Fact]
    public void LowestQualityDisablesAnimations()
    {
        Open(MapGameMode.Normal);
        QualitySettings.SetQualityLevel(0);
        // Creates one piece of each kind while the lowest quality is set. The quality is reset
        // before any frame runs, so the pieces must have adopted it when they were created.
        var pieces = GameConfig.instance.Rows<ComponentConfig>().Select(row => MapObjectRoot.ins!.CreateObjectById(row.id, null)!).ToArray();
        QualitySettings.ResetQualityLevel();
        // The poses are only recorded after two frames, so what pieces do at their start doesn't
        // count as animation.
        Game.RunFrames(2);
        var before = GetPoses();
        Game.RunFrames(10);
        Assert.Equal(before, GetPoses());

        // Texts with the names of piece and part let a failed comparison show what has moved.
        string[] GetPoses() => [.. pieces.SelectMany(static piece => piece.GetComponentsInChildren<Transform>())
            .Select(static part => $"{part.root.name}/{part.name} {part.localToWorldMatrix}")];
    }

    [Fact]
    public void SliderChangesPieceProperty()
    {
        Open(MapGameMode.Normal);
        MapEditorUIMgr.ins!.ShowPanel<UIPanelProperty2>();
        var piece = new GameObject("Piece").AddComponent<Prefab40Property>();
        piece.OnDeseriazlie("""{"width":900,"radius":0.5}""");
        var panel = MapEditorUIMgr.ins.GetPanel<UIPanelProperty2>()!;
        panel.InitData(piece.gameObject);
        // There is no slider until a parameter is selected.
        Assert.Empty(All<Slider>("SliderParameter"));
        panel.OnSelectedParameterChanged(2);
        // Showing the slider must not write a value back to the piece.
        Assert.Equal(900, piece.serialization.width);
        All<Slider>("SliderParameter").Single().value = 37.9f;
        panel.OnSelectedParameterChanged(1);
        All<Slider>("SliderParameter").Single().value = 2.5f;
        // The width is a whole number, so 37.9 is cut off to 37, while the radius keeps its
        // fraction.
        Assert.Equal((37, 2.5f), (piece.serialization.width, piece.serialization.radius));
        Assert.Empty(Errors);
    }

    [Fact]
    public void DraggedPanelFollowsPointerExactly()
    {
        Open(MapGameMode.Parkour);
        var panel = EngineApi.Object.FindObjectsOfType<DraggablePanel>().First();
        var (before, offset) = (panel.transform.position, new Vector2(200, 90));
        // The pointer is already away from where it was pressed when the drag begins. The panel
        // has to make up for this distance too, or it would lag behind the pointer.
        var drag = new PointerEventData(EventSystem.current!) { pressPosition = new Vector2(40, 180), position = new Vector2(40, 180) + offset };
        panel.OnBeginDrag(drag);
        panel.OnDrag(drag);
        Assert.Equal(before + (Vector3)offset, panel.transform.position);
    }

    /// <summary>
    /// Each box is 2 long and 0.5 wide. In line, they touch up to a distance of 2; with one turned
    /// by 90 degrees, only up to 1 + 0.25 = 1.25, so 1.4 is too far and 0.9 is not.
    /// </summary>
    [Theory]
    [InlineData(0, 1.4f, true)]
    [InlineData(90, 1.4f, false)]
    [InlineData(90, 0.9f, true)]
    public void DetectsBoxOverlap(float turn, float distance, bool touches)
    {
        var (first, other) = (Make(0, 0), Make(turn, distance));
        Game.RunFrames();
        Assert.Equal(touches, first.Intersects(other));
        other.isTrigger = true;
        // Triggers don't count as an overlap, and neither does a collider with itself.
        Assert.False(other.Intersects(first) || first.Intersects(first));

        static AABBCollider Make(float turn, float z)
        {
            var target = new GameObject("Box");
            target.transform.SetPositionAndRotation(new Vector3(0, 0, z), Quaternion.Euler(0, turn, 0));
            target.AddComponent<BoxCollider>().size = new Vector3(0.5f, 1, 2);
            return target.AddComponent<AABBCollider>();
        }
    }

    private static IEnumerable<T> All<T>(string name) where T : Component => EngineApi.Object.FindObjectsOfType<T>().Where(component => component.name == name);

    /// <summary>
    /// Takes the first of possibly several buttons with this name, and fails if there is none.
    /// </summary>
    private static void Click(string name) => All<Button>(name).First().onClick!.Invoke();

    /// <summary>
    /// Fails unless exactly one cell with this id is found, so the right page of the palette has to
    /// be open.
    /// </summary>
    private static PaletteCell Cell(int id) => new(EngineApi.Object.FindObjectsOfType<OneMapObjectBase>().Single(cell => cell.id == id));

    private static string? Badge(int weapon) => Cell(weapon).Badge;

    /// <summary>
    /// The frames let the editor build its map and panels, which the tests access right afterwards.
    /// </summary>
    private void Open(MapGameMode mode)
    {
        ResourcesMgr.EnsureLoaders();
        EditorCommands.GoMapEditor(theme_id: 4, (int)mode);
        Game.RunFrames(4);
    }

    private readonly record struct PaletteCell(OneMapObjectBase Cell)
    {
        /// <summary>
        /// Null if the cell has no badge or if it is hidden, so tests needn't tell these cases
        /// apart.
        /// </summary>
        public string? Badge => Cell.transform.Find("num") is { gameObject.activeSelf: true } badge ? badge.GetComponentInChildren<Text>()!.text : null;

        public void Click() => Cell.GetComponent<Button>()!.onClick!.Invoke();
    }
}
