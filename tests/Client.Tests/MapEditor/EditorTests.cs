/*
 * Plays the part of a map author and checks what the editor makes of it: pieces are drawn, moved,
 * copied, erased, undone, test played and saved, then compared by position or as JSON. Draw opens
 * a new map if there is none and sends one pen stroke, while Open loads a map from JSON. Editor
 * state is reached through statics, so Dispose closes the edited map before the game is torn down.
 * Scene changes and simulated input take effect only as frames run, hence the RunFrames calls
 * before the checks. The map lies in the y-z plane, and positive z is left on the screen.
 */
using System.Text.RegularExpressions;
using Client.Data;
using Client.MapEditor;
using Client.Maps;
using Client.Match;

namespace Client.Tests.MapEditor;

public sealed class EditorTests : GameTest
{
    /// <summary>
    /// Piece ids as the pen takes them. Map files hold the same numbers as text in "prefab", so
    /// 14004 here is "14004" in the JSON below.
    /// </summary>
    private const int Ground = 14004;
    private const int Crate = 11001;
    private const int Ball = 11002;
    private const int Bomb = 11041;
    private const int Mine = 11043;
    private const int HiddenSpikes = 11059;
    private const int Water = 11018;
    private const int FarHills = 10204;
    private const int Lantern = 11013;
    private const int Tree = 11015;
    private const int Finish = 11051;
    private const int Slab = 10004;
    private const int HangingRock = 10104;
    private const int Ramp = 11011;
    private const int Bush = 11014;

    /// <summary>
    /// Read anew at each use, because the root is gone during a test play and another one exists
    /// after the return. A root kept in a local variable would be stale by then.
    /// </summary>
    private static MapObjectRoot Root => MapObjectRoot.ins!;

    private static MapEditorInputMgr Tools => MapEditorInputMgr.ins;

    /// <summary>
    /// Makes one test case per file in the levels folder, so a new level is covered without a
    /// change here, and a failure names its level.
    /// </summary>
    public static TheoryData<string> BuiltIn => [.. Directory.GetFiles(Path.Combine(ContentFiles.FindBasePath(), "levels")).Select(file => Path.GetFileName(file)!)];

    public override void Dispose()
    {
        EditedMap.Close();
        base.Dispose();
    }

    /// <summary>
    /// Opening and saving a level must lose nothing. Terrain and colliders are part of the
    /// comparison, so the argument of SerializeToJson is true just for levels that have a terrain
    /// list.
    /// </summary>
    [Theory]
    [MemberData(nameof(BuiltIn))]
    public void BuiltInLevelsRoundTrip(string level)
    {
        var json = ContentFiles.ReadText("levels/" + level)!;
        Open(json);
        var before = Serializable.Map.FromJson(json)!;
        var after = Serializable.Map.FromJson(Root.SerializeToJson(before.terrain.Count > 0))!;
        // The creator is taken over from the level, as it may differ in the saved map without
        // anything being lost.
        after.creator = before.creator;
        // Pieces may be written in another order than they were read. Sorting their JSON texts
        // still catches a piece that is missing, doubled or changed.
        Assert.Equal(Sorted(before.objects), Sorted(after.objects));
        (before.objects, after.objects) = ([], []);
        // With the piece lists emptied, one text comparison covers the rest, including the order
        // of layers, terrain and colliders.
        Assert.Equal(before.ToJson(), after.ToJson());
        Assert.Empty(Errors);

        static IEnumerable<string> Sorted(List<Serializable.MapObject> pieces) => pieces.Select(Serializable.ToJson).Order();
    }

    /// <summary>
    /// Covers three kinds of pieces that could get lost on saving: one on a hidden layer (3), one
    /// with an id the game doesn't know (99999), and one on a layer that is missing from the list
    /// of layers (44).
    /// </summary>
    [Fact]
    public void HiddenAndUnknownPiecesAreKept()
    {
        Open("""
            {"TAG_FOR_MAP_JSON":true,"version":"1.1","theme":4,"layers":[{"layerIndex":21},{"layerIndex":3}],"objects":[
              {"prefab":"11001","layerIndex":3,"transform":{"rotation":{"x":-90,"y":0,"z":0}}},
              {"prefab":"99999","layerIndex":21,"decorateIndex":7},
              {"prefab":"11001","layerIndex":44}],"terrain":[{"prefab":"14004","layerIndex":21}],"colliders":[{"prefab":"14004"}]}
            """);
        EditorLayerMgr.ins.HideLayer(3);
        // Saved without merging, the terrain cell comes out among the objects and the list of
        // colliders stays empty. That is why "14004 21" is expected below although the input has
        // it under "terrain".
        var written = Serializable.Map.FromJson(Root.SerializeToJson())!;
        Assert.Equal(["11001 3", "11001 44", "14004 21", "99999 21"], written.objects.Select(piece => $"{piece.prefab} {piece.layerIndex}").Order());
        // An unknown piece keeps its other values too, not just its id and layer.
        Assert.Equal(7, written.objects.Find(piece => piece.prefab == "99999")!.decorateIndex);
        Assert.Empty(written.colliders);
    }

    /// <summary>The version after this one has another mode, and something more in every kind of record.</summary>
    [Fact]
    public void NewerMapKeepsAllButTheMovedPiece()
    {
        // Equals "creator" in the text below, which has to come out character for character.
        StaticData.luuid = 5;
        // Unknown fields such as fog, tint, pivot and weather sit in each kind of record. Some
        // values are awkward for a careless parser: a field name used as a value, an escaped quote
        // after a comma, and a letter outside ASCII. The one collider spans both terrain cells:
        // centres at z 0.5 and 1.5 give centre 1 and length 2. Line breaks are removed because the
        // saved text has none.
        var newer = """
            {"TAG_FOR_MAP_JSON":true,"version":"1.2","uuid":0,"creator":5,"theme":4,"background":1,
            "layers":[{"layerIndex":3,"moveFactorX":0.5,"moveFactorY":1,"fog":0.2},{"layerIndex":21,"moveFactorX":1,"moveFactorY":1,"fog":0}],"blocks":[],
            "objects":[
            {"prefab":"11001","transform":{"position":{"x":3800,"y":4,"z":2}},"layerIndex":3,"decorateIndex":0,"tint":"red"},
            {"prefab":"11001","transform":{"position":{"x":0,"y":2.5,"z":7.5,"w":1},"pivot":[0, 1]},"layerIndex":21,"decorateIndex":0,"tint":"山"}],
            "terrain":[
            {"prefab":"14004","transform":{"position":{"x":0,"y":0.5,"z":0.5}},"layerIndex":21,"decorateIndex":107,"tint":"red"},
            {"prefab":"14004","transform":{"position":{"x":0,"y":0.5,"z":1.5}},"layerIndex":21,"decorateIndex":104,"tint":"red"}],
            "colliders":[{"prefab":"14004","transform":{"position":{"x":0,"y":0.5,"z":1},"scale":{"x":1,"y":1,"z":2}},"layerIndex":21,"decorateIndex":107,"tint":"red"}],
            "spawn":{"points":[{"x":0,"y":2,"z":1,"team":2},{"x":0,"y":2,"z":2},{"x":0,"y":2,"z":3},{"x":0,"y":2,"z":4}],"random":true},
            "weapon_spawn_points":{"points":[{"x":0,"y":3,"z":5}],"ids":[{"ids":[1,-1],"delay":4}],"all":null},
            "name":"Newer","brief":"","MapInfoMode":9,
            "map_parkour":{"edgebox_left":50,"edgebox_right":-50,"edgebox_down":-20,"edgebox_up":30,"wind":1},"map_expansion":null,
            "weather":{"rain":[1,{"name":"MapInfoMode"}]},"music":"a,\"b"}
            """.ReplaceLineEndings("");
        Open(newer);
        // An untouched map is written back exactly, unknown fields and mode 9 included.
        Assert.Equal(newer, Root.SerializeToJson(mergeColliders: true));
        // Moves the piece directly, from y 2.5 to 3.5. The test play that follows checks that the
        // unknown fields also survive leaving and reopening the editor.
        Root.Pieces.Single(static piece => piece.transform.position.z == 7.5f).transform.position += new Vector3(0, 1, 0);
        TestPlay.Start();
        Game.RunFrames(10);
        EditorCommands.Return();
        Game.RunFrames(3);
        Assert.True(EditorCommands.Save());
        // The text "2.5" occurs once in the map, so this replacement describes exactly the moved
        // piece. Its unknown fields "w", "pivot" and "tint" must still be there.
        Assert.Equal(newer.Replace("2.5", "3.5"), LocalMaps.Find(EditorCommands.EditedId, out _)!.Read());
        Tools.Copy(Root.Pieces.Single(static piece => piece.transform.position.z == 7.5f).gameObject);
        // A copy takes the unknown fields of its source along, so the tint is now written twice.
        Assert.Equal(2, Regex.Count(Root.SerializeToJson(), "山"));
        Assert.Empty(Errors);
    }

    [Fact]
    public void NewMapResetsEditorState()
    {
        // Leaves a chosen step and a chosen piece behind. Both belong to managers that are reached
        // through statics, so a new map could inherit them.
        Draw(Ground, (2, 0.3f));
        MapEditorMgr.ins.StartPlacing(MapEditorStep.SpawnPoint);
        Tools.currentSelectId = Ground;
        // The player leaves the editor, for example to accept a friend's invitation.
        Game.Load("GameLogin");
        Game.RunFrames(2);
        EditorCommands.GoMapEditor(theme_id: 5, mode: 0);
        Game.RunFrames(3);
        // Neither the piece id nor the step for placing start points may carry over, or the first
        // click on the new map would place something unexpected.
        Assert.Equal((0, MapEditorStep.MapObject), (Tools.currentSelectId, MapEditorMgr.ins.CurrentStep));
    }

    /// <summary>
    /// A ground cell's variant depends on its neighbours: a row of three has 14, 16 and 8 from left
    /// to right, and a cell alone has 5. Undo and redo therefore have to restore the variants of
    /// neighbouring cells as well as the cell that was added or removed.
    /// </summary>
    [Fact]
    public void GroundStrokeJoinsAndCanBeUndone()
    {
        Draw(Ground, (2, 0.3f), (0.2f, 0.3f), (-0.4f, 0.3f));
        Assert.Equal([14, 16, 8], Variants());

        // Erasing one cell turns 14, 16, 8 into 5 and 5, so the cells that stay are changed too.
        Tools.UpdateWithDelete(new Vector3(0, 0.5f, 1.5f));
        Assert.Equal([5, 5], Variants());
        EditorUndo.Undo();
        Assert.Equal([14, 16, 8], Variants());
        EditorUndo.Redo();
        Assert.Equal([5, 5], Variants());
        EditorUndo.Undo();
        // A cell above the row changes the cells below it. Undoing it must bring their old
        // variants back.
        Draw(Ground, (1.5f, 1.5f));
        EditorUndo.Undo();
        Assert.Equal([14, 16, 8], Variants());
        // The three cells came from one stroke and so form a single undo step: this undo empties
        // the map and leaves nothing more to undo.
        EditorUndo.Undo();
        Assert.Empty(Root.Pieces);
        Assert.False(EditorUndo.CanUndo);
        EditorUndo.Redo();
        Assert.Equal([14, 16, 8], Variants());
        // Undo and redo must also work while the layer is hidden, when its pieces are inactive.
        // The variants are compared after the layer is shown again.
        EditorLayerMgr.ins.HideLayer(21);
        EditorUndo.Undo();
        EditorUndo.Redo();
        EditorLayerMgr.ins.ShowLayer(21);
        Assert.Equal([14, 16, 8], Variants());

        // The eraser also deletes several pieces in one stroke.
        Tools.ChooseTool(TouchBehaviour.Deleted);
        Tools.Press(new Vector3(0, 0.5f, 1.5f));
        Tools.Drag(new Vector3(0, 0.5f, 0.5f));
        Tools.Release();
        // Press and drag erased two of the three cells. A single undo brings both back.
        Assert.Equal([5], Variants());
        EditorUndo.Undo();
        Assert.Equal([14, 16, 8], Variants());

        // From left to right on the screen, which is from +z to -z. The hundreds only tell whether a cell has a decoration.
        static int[] Variants() =>
            [.. Root.Pieces.OrderBy(cell => -cell.transform.position.z).Select(cell => cell.GetComponent<Client.MapObjects.GroundCell>()!.variant % 100)];
    }

    /// <summary>
    /// Draws a lower and an upper row, then both sides of the gap between them, and its middle
    /// last. The last cell has neighbours all around, a case where it could end up without anything
    /// to draw.
    /// </summary>
    [Fact]
    public void CellFillingAHoleIsVisible()
    {
        Draw(Ground, (2, 0.3f), (0.2f, 0.3f), (-0.4f, 0.3f));
        Draw(Ground, (2, 2.3f), (0.2f, 2.3f), (-0.4f, 2.3f));
        Draw(Ground, (1.5f, 1.3f));
        Draw(Ground, (-0.5f, 1.3f));
        Draw(Ground, (0.5f, 1.3f));
        Assert.Equal(9, Root.Pieces.Count());
        Assert.All(Root.Pieces, static cell => Assert.NotNull(cell.GetComponentInChildren<ShapeRenderer>()));
    }

    [Fact]
    public void InnerCornerHasNoEdgeTile()
    {
        // Three cells form an L: two side by side and one on top of the left one. Their inner
        // corner is at z 1, y 1.
        Draw(Ground, (1.5f, 0.3f), (0.5f, 0.3f));
        Draw(Ground, (1.5f, 1.3f));
        Assert.Equal(3, Root.Pieces.Count());
        // The point is 0.1 above the lower right cell and 0.1 to the right of the upper one, so it
        // lies in the empty space of the corner. A part that covers it would stick out of the
        // ground.
        Assert.DoesNotContain(Root.Pieces.SelectMany(static cell => cell.GetComponentsInChildren<ShapeRenderer>()),
            static part => part.bounds.Contains(new Vector3(0, 1.1f, 0.9f)));
    }

    /// <summary>A map that is smaller than the view is shown with its surroundings.</summary>
    [Theory]
    [InlineData(44, 40, 41, 29)]
    [InlineData(300, 150, 297, 139)]
    [InlineData(5, 5, 17.78f, 10)]
    public void BorderMatchesVisiblePartOfMap(float side, float height, float seenSide, float seenHeight)
    {
        // The left edge is the positive one. In the first two cases the visible part ends 3 units
        // inside the edge at the sides and 11 at top and bottom: 44 gives 41 and 40 gives 29. A
        // map of 5 by 5 instead gives 17.78 by 10, more than the map itself.
        Open($$"""
            {"TAG_FOR_MAP_JSON":true,"version":"1.1","theme":4,"MapInfoMode":1,"layers":[{"layerIndex":21}],
             "map_parkour":{"edgebox_left":{{side}},"edgebox_right":-{{side}},"edgebox_up":{{height}},"edgebox_down":-{{height}} } }
            """);
        var frame = EditorEdges.PartVisibleInMatch;
        Assert.Equal((seenSide, -seenSide, seenHeight, -seenHeight), (MathF.Round(frame.Left, 2), MathF.Round(frame.Right, 2), MathF.Round(frame.Up, 2), MathF.Round(frame.Down, 2)));
    }

    [Fact]
    public void DetectsGroundBelowSpawnPoints()
    {
        // A crate in the middle of a new map doesn't count as ground for the players. The result
        // changes once a crate is below the last start point, so one such point is enough.
        Draw(Crate, (0, 0));
        Assert.False(Root.HasGroundForPlayers);
        // Players without ground below their own start point begin beside this one.
        Draw(Crate, (Root.SpawnPoints.Last().transform.position.z, 0));
        Assert.True(Root.HasGroundForPlayers);
    }

    /// <summary>
    /// Leaves the editor for a test play and checks that the map, the hidden layer and the undo
    /// steps are the same after the return.
    /// </summary>
    [Fact]
    public void UndoHistorySurvivesTestPlay()
    {
        Draw(Crate, (0, 0));
        Draw(Crate, (5, 5));
        var position = Root.Pieces.Last().transform.position;
        // The history now has three steps: two drawn crates and this deletion. Hiding the layer
        // and calling Toggle directly add no step, since three undos are enough to empty the map
        // at the end.
        Tools.UpdateWithDelete(Vector3.zero);
        EditorLayerMgr.ins.HideLayer(21);
        Root.WeaponPoints.First().Toggle(weapon: 1);
        // The map has almost no ground, so start points in the air are allowed before the test
        // play.
        EditedMap.Current!.AllowsStartPointsInAir = true;
        TestPlay.Start();
        Game.RunFrames(10);
        // The editor's objects are gone during play. The undo steps must therefore work on the
        // pieces that exist after the return.
        Assert.Null(MapObjectRoot.ins);
        EditorCommands.Return();
        Game.RunFrames(3);
        Assert.Equal(position, Assert.Single(Root.Pieces).transform.position);
        // The layer hidden before the test play is still hidden, though its piece was loaded
        // again.
        Assert.False(Root.Pieces.Single().gameObject.activeInHierarchy);
        EditorUndo.Undo();
        Assert.Equal(2, Root.Pieces.Count());
        EditorUndo.Undo();
        EditorUndo.Undo();
        Assert.Empty(Root.Pieces);
        EditorUndo.Redo();
        Assert.Single(Serializable.Map.FromJson(Root.SerializeToJson())!.objects);
        Assert.Empty(Errors);
    }

    [Fact]
    public void ViewScrollsToUndoneAndCopiedPieces()
    {
        Draw(Crate, (12, 0));
        var (view, crate) = (EditorView.ins!, Root.Pieces.Single().gameObject);
        // Zooms in, so that a view moved 30 units away no longer shows the crate at z 12.
        view.Zoom(Vector2.zero, 0.2f);
        // Each change concerns the crate or a copy beside it, so the view must come back to about
        // z 12 each time, whether the piece disappears, reappears or is new.
        foreach (var change in (Action[])[EditorUndo.Undo, EditorUndo.Redo, () => Tools.Copy(crate)])
        {
            view.Move(new Vector3(0, 0, -30));
            change();
            Assert.InRange(view.transform.position.z, 10, 14);
        }
        // Undoing a backdrop must not move the view. The check at the end covers this undo as well
        // as the next one.
        Draw(FarHills, (0, 0));
        EditorUndo.Undo();
        // The view stays, since it already shows the slab's end.
        Draw(Slab, (0, 0));
        // The slab is 1 unit long, so it now reaches to about z 15, past the view at z 12, while
        // its centre is far outside the view.
        Root.Pieces.Last().transform.localScale = new Vector3(1, 1, 30);
        EditorUndo.Undo();
        Assert.InRange(view.transform.position.z, 10, 14);
    }

    /// <summary>
    /// The selected object doesn't outlive the test play, so the selection has to pass to the
    /// corresponding piece of the reopened map, and the panel for that piece must be open again.
    /// </summary>
    [Fact]
    public void SelectionSurvivesTestPlay()
    {
        Draw(Crate, (0, 0));
        Tools.SelectObject(Root.Pieces.Single().gameObject);
        EditedMap.Current!.AllowsStartPointsInAir = EditedMap.Current.IsFistFight = true;
        TestPlay.Start();
        Game.RunFrames(10);
        EditorCommands.Return();
        Game.RunFrames(3);
        Assert.Equal(Root.Pieces.Single().gameObject, EditorSelection.activeGameObject);
        Assert.True(MapEditorUIMgr.ins!.GetPanel<UIPanelMapEditorOperation>()?.isActiveAndEnabled);
    }

    [Theory]
    [InlineData(4.5f)]
    [InlineData(5.5f)]
    public void PlayersInsideGroundStartOnTopOfIt(float height)
    {
        // Twenty cells from z 9.5 to -9.5 form a platform whose centre is at the given height, so
        // its top is half a unit higher.
        Draw(Ground, [.. Enumerable.Range(0, 20).Select(cell => (9.5f - cell, height))]);
        EditedMap.Current!.AllowsStartPointsInAir = EditedMap.Current.IsFistFight = true;
        TestPlay.Start();
        RunUntil(static () => GameMgr.ins is { GameHasStartForMap: true });
        // Measured from the middle of the cells: hips 1 to 2.2 above it are 0.5 to 1.7 above the
        // surface, which means standing on it rather than being stuck inside.
        Assert.All(GameMgr.ins!.characterAllList, fighter => Assert.InRange(fighter.hipRig.position.y - height, 1, 2.2f));
    }

    /// <summary>
    /// In these cases the lower and the right edge land on whole numbers, whatever the size. A
    /// height of 2 at y 4.3 has its lower edge at 3.3, which goes to 3 and puts the centre at 4. A
    /// height of 1.4 at y 4.6 goes from 3.9 to 4, so the centre is at 4.7.
    /// </summary>
    [Theory]
    [InlineData(3, 2, 4.3f, 7.6f, 4, 7.5f)]
    [InlineData(1, 1, 4.3f, 7.6f, 4.5f, 7.5f)]
    [InlineData(1, 1.4f, 4.6f, -7.6f, 4.7f, -7.5f)]
    public void PiecesOfAnySizeSnapToGrid(float width, float height, float y, float z, float expectedY, float expectedZ)
    {
        // Width runs along z and height along y. The x of 3 must come back unchanged.
        var shape = new Bounds(Vector3.zero, new Vector3(1, height, width));
        Assert.Equal(0, Vector3.Distance(new Vector3(3, expectedY, expectedZ), Snapping.ToGrid(shape, new Vector3(3, y, z))), 0.001f);
    }

    /// <summary>Crates are larger than cells. If they overlapped, they would be pushed apart as soon as the fight begins.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AdjacentCratesTouchWithoutOverlap(bool areClickedOneByOne)
    {
        (float, float)[] positions = [.. Enumerable.Range(0, 16).Select(static step => (4 - step * 0.5f, 0.5f))];
        // Chunks of one position make 16 separate clicks, while a single chunk makes one long
        // stroke. Both ways must give the same kind of row.
        foreach (var stroke in positions.Chunk(areClickedOneByOne ? 1 : positions.Length))
        {
            Draw(Crate, stroke);
        }
        // One more crate on top of the first, to check stacking. It is the last piece, which is
        // why the comparison of neighbours below leaves out the last element.
        Draw(Crate, (4, 1.5f));
        var row = Root.Pieces.Select(static crate => crate.Bounds).ToArray();
        Assert.Equal(row[0].max.y, row[^1].min.y, 0.001f);
        // The right edge of each crate is the left edge of the next one.
        Assert.All(row[..^1].Zip(row[1..^1]), static pair => Assert.Equal(pair.First.min.z, pair.Second.max.z, 0.001f));
        // The 16 positions are half a unit apart, closer than crates are wide. Positions that fall
        // on an existing crate add nothing, so 5 to 8 crates remain in the row, plus the one on
        // top.
        Assert.InRange(row.Length, 6, 9);
    }

    /// <summary>
    /// Pieces of different kinds also snap to each other: the bomb's left edge must meet the
    /// crate's right edge.
    /// </summary>
    [Fact]
    public void BombSnapsToCrate()
    {
        Draw(Crate, (0.5f, 0.5f));
        Draw(Bomb, (-0.5f, 0.5f));
        Assert.Equal(Root.Pieces.First().Bounds.min.z, Root.Pieces.Last().Bounds.max.z, 0.001f);
    }

    [Fact]
    public void MovingCopyingAndDeletingCanBeUndone()
    {
        Draw(Crate, (3.2f, 2.1f));
        var crate = Assert.Single(Root.Pieces).transform;
        var before = crate.position;
        MapEditorMgr.ins.touchBehaviour = TouchBehaviour.Select;
        Tools.Press(before);
        Tools.Drag(before + new Vector3(0, 1.3f, -2.2f));
        Tools.Release();
        // The distance moved is rounded to half units: 1.3 up becomes 1.5, and 2.2 to the right
        // becomes 2.
        Assert.Equal(0, Vector3.Distance(before + new Vector3(0, 1.5f, -2), crate.position), 0.001f);
        EditorUndo.Undo();
        Assert.Equal(before, crate.position);

        // Copies the same crate twice. The second copy must not land on the first, so three
        // different positions are expected.
        Tools.Copy(crate.gameObject);
        Tools.Copy(crate.gameObject);
        Assert.Equal(3, Root.Pieces.Select(static piece => piece.transform.position).Distinct().Count());
        EditorUndo.Undo();
        Assert.Equal(2, Root.Pieces.Count());
        EditorSelection.activeObject = Root.Pieces.Last().gameObject;
        // Deletes a copy. Its undo must bring back that copy, not the one whose creation was
        // undone before.
        Tools.Delete(EditorSelection.activeGameObject!);
        EditorUndo.Undo();
        Assert.Equal(2, Root.Pieces.Count());
    }

    /// <summary>Tests pieces of several sizes, one of them partly sunk in the ground, across the middle of the map.</summary>
    [Theory]
    [InlineData(Slab)]
    [InlineData(Crate)]
    [InlineData(Bush)]
    public void CopiesArePlacedInARow(int id)
    {
        // The tops of these cells are at y 0, and the row is long enough for the piece and four
        // copies to the right of it.
        Draw(Ground, [.. Enumerable.Range(0, 16).Select(static cell => (5.5f - cell, -0.5f))]);
        Draw(id, (2.5f, 0.5f));
        for (var i = 0; i < 4; i++)
        {
            // Each round copies the newest piece. The copy's left edge must meet the right edge of
            // its source at the same height, so a piece that is partly sunk in the ground stays
            // equally deep.
            var last = Root.Pieces.Last().Bounds;
            Tools.Copy(Root.Pieces.Last().gameObject);
            var copy = Root.Pieces.Last().Bounds;
            Assert.Equal((0, 0), (MathF.Round(copy.center.y - last.center.y, 2), MathF.Round(copy.max.z - last.min.z, 2)));
        }
    }

    [Fact]
    public void CopyOfHangingPieceHangsBesideIt()
    {
        // The cells at y 1.5 serve as a ceiling above the rock.
        Draw(Ground, [.. Enumerable.Range(0, 8).Select(static cell => (5.5f - cell, 1.5f))]);
        Draw(HangingRock, (2.5f, 0.5f));
        var hanging = Root.Pieces.Last().transform;
        // Pushes the rock 0.2 into the ceiling, off the grid. The copy must keep this height and
        // be exactly one unit further right.
        hanging.position += new Vector3(0, 0.2f, 0);
        Tools.Copy(hanging.gameObject);
        Assert.Equal(0, Vector3.Distance(hanging.position + new Vector3(0, 0, -1), Root.Pieces.Last().transform.position), 0.001f);
    }

    /// <summary>Pieces that the select tool may select (finger_allow) can also be selected by a click right beside them, but not from far away.</summary>
    [Fact]
    public void SelectsClickedPiece()
    {
        // Drawing opens a map, and the crate is deleted at once, so that no other piece can catch
        // the clicks below.
        Draw(Crate, (15, 0));
        Tools.Delete(Root.Pieces.Single().gameObject);
        MapEditorMgr.ins.touchBehaviour = TouchBehaviour.Select;
        // Goes through the piece ids with finger_allow 1 and collects texts such as "far from
        // 11001", so that one run shows each piece that fails instead of stopping at the first.
        string[] failures = [.. Enumerable.Range(1, 20_000).Where(static id => GameConfig.instance.GetComponentConfig(id) is { finger_allow: 1 })
            .SelectMany(static id =>
        {
            var piece = Root.CreateObjectById(id, EditorLayerMgr.ins.GetCurLayerTransform())!;
            piece.transform.position = new Vector3(0, 2, 3);
            // Clicks are aimed at the first renderer's bounds, since the middle of a piece can be
            // an empty spot: at its centre, 0.1 above its top, and far away at z -40.
            var (mapObject, part) = (piece.GetComponent<MapObjectBase>()!, piece.GetComponentsInChildren<Renderer>()[0].bounds);
            (string Where, Vector3 Position, bool ShouldSelect)[] clicks =
                [("on", part.center, true), ("at the edge of", part.center + Vector3.up * (part.extents.y + 0.1f), true),
                    ("far from", part.center with { z = -40 }, false)];
            // Pieces that fill the view are left out, because for them no click is far away.
            string[] wrong = [.. clicks.Where(click => !MapObjectRoot.FillsView(mapObject) && click.ShouldSelect != Selects(piece, click.Position))
                .Select(click => $"{click.Where} {id}")];
            // Removed before the next id is tried, as the next piece is put in the same place.
            Root.DestroyObjectImmediate(piece);
            return wrong;
        })];
        Assert.Empty(failures);

        static bool Selects(GameObject piece, Vector3 position)
        {
            // A selection left from the previous click would otherwise count as a hit.
            Tools.ClearSelectObject();
            Tools.Press(position);
            Tools.Release();
            return EditorSelection.activeGameObject == piece;
        }
    }

    [Fact]
    public void SelectsFrontmostPiece()
    {
        Draw(Slab, (2, 0));
        var slab = Root.Pieces.Single().gameObject;
        // The rock is created later and at the same spot, yet the click must select the slab.
        Root.CreateObjectById(HangingRock, slab.transform.parent)!.transform.position = slab.transform.position;
        MapEditorMgr.ins.touchBehaviour = TouchBehaviour.Select;
        Tools.Press(slab.transform.position);
        Assert.Equal(slab, EditorSelection.activeGameObject);
    }

    [Fact]
    public void SelectsCrateOnRamp()
    {
        Draw(Ramp, (0.5f, 0.5f));
        var ramp = Root.Pieces.Single().transform;
        // Four times its size, the ramp surrounds the crate, so the click below hits the outlines
        // of both.
        ramp.localScale = 4 * Vector3.one;
        var crate = Root.CreateObjectById(Crate, ramp.parent)!;
        // The ramp rises to the left and is thicker than the crate.
        crate.transform.position = ramp.position + new Vector3(0, 0.5f, -1);
        MapEditorMgr.ins.touchBehaviour = TouchBehaviour.Select;
        Tools.Press(crate.transform.position);
        Assert.Equal(crate, EditorSelection.activeGameObject);
    }

    [Fact]
    public void UndoRestoresDeletedLayerWithPieces()
    {
        Draw(Crate, (0, 0));
        // Deletes the layer together with the crate. Drawing must still work afterwards, so the
        // history holds three steps: crate, deleted layer, second crate.
        EditorLayerMgr.ins.DeleteLayer(21);
        Assert.Empty(Root.Pieces);
        Draw(Crate, (0, 0));
        EditorUndo.Undo();
        // The first undo removes the second crate, and this one restores the layer with the first
        // crate. The restored piece must also be saved again.
        EditorUndo.Undo();
        Assert.Single(Root.Pieces);
        Assert.Single(Serializable.Map.FromJson(Root.SerializeToJson())!.objects);
    }

    [Fact]
    public void ObjectsMarkedAsTemporaryAreNotSaved()
    {
        Draw(Crate, (0, 0));
        Draw(Crate, (4, 0));
        // The component marks a single object, so one of the two crates is written and the other
        // is left out.
        Root.Pieces.First().gameObject.AddComponent<DontSerializeThisToJson>();
        Assert.Single(Serializable.Map.FromJson(Root.SerializeToJson())!.objects);
    }

    [Fact]
    public void DrawingRevealsHiddenLayers()
    {
        Draw(Crate, (0, 0));
        Tools.SelectObject(Root.Pieces.Single().gameObject);
        EditorLayerMgr.ins.HideLayer(21);
        // Hiding a layer also drops the selection of a piece on it.
        Assert.Null(EditorSelection.activeGameObject);
        // Draws where the hidden crate already is. The layer is shown again, and no second crate
        // is put on top of the first.
        Draw(Crate, (0, 0));
        Assert.True(Assert.Single(Root.Pieces).gameObject.activeInHierarchy);
        Draw(FarHills, (0, 0));
        // Layer 3 is where far hills go, so drawing them must reveal that layer, not just the one
        // for ground.
        EditorLayerMgr.ins.HideLayer(3);
        Draw(FarHills, (0, 0));
        Assert.All(Root.Pieces, static piece => Assert.True(piece.gameObject.activeInHierarchy));
    }

    [Fact]
    public void UndoRestoresMovedLayerWithPieces()
    {
        Draw(Crate, (0, 0));
        EditorLayerMgr.ins.CreateTerrainLayer();
        // The crate stays on its layer, and the layer's number changes from 21 to 22. The layer
        // being edited must have the crate's number after the swap and after its undo.
        EditorRuntime.SwapLayers(21, 22);
        Assert.Equal((22, 22), (LayerOfCrate(), EditorLayerMgr.ins.curEditLayer));
        EditorUndo.Undo();
        Assert.Equal((21, 21), (LayerOfCrate(), EditorLayerMgr.ins.curEditLayer));
        EditorUndo.Redo();
        Assert.Equal(22, LayerOfCrate());

        static int LayerOfCrate() => EditorLayerMgr.ins.GetLayerIndex(Root.Pieces.Single().transform.parent);
    }

    /// <summary>After any change, each undo restores the previous state of the map, and each redo the next one.</summary>
    [Theory]
    [InlineData(1, false)]
    [InlineData(2, false)]
    [InlineData(3, false)]
    [InlineData(4, true)]
    [InlineData(5, true)]
    public void RandomUndoAndRedoRestoreEachState(int seed, bool hasAllLayers)
    {
        Draw(Crate, (0, 0));
        var (random, layers) = (new System.Random(seed), EditorLayerMgr.ins);
        // Creates many layers before the first state is recorded. The loops below never undo past
        // that state, so these layers stay.
        for (var i = 0; hasAllLayers && i < 20; i++)
        {
            layers.CreateBackDecLayer();
            layers.CreateTerrainLayer();
            layers.CreateForeDecLayer();
        }
        // A simple model of the history: the saved text of each state, and the index of the
        // current one. It matches the editor only if each change of the text is exactly one undo
        // step and no step leaves the text as it is.
        var (states, now) = (new List<string> { State() }, 0);
        for (var i = 0; i < 150; i++)
        {
            var choice = random.Next(20);
            // Numbers 0 to 3 undo and 4 to 6 redo. Where there is nothing to undo or redo, the
            // same number draws a stroke instead.
            if (choice < 4 && now > 0)
            {
                EditorUndo.Undo();
                now--;
            }
            else if (choice is 4 or 5 or 6 && now < states.Count - 1)
            {
                EditorUndo.Redo();
                now++;
            }
            else
            {
                ChangeMap(choice);
                // A new step discards what could be redone, so the model drops its later states
                // too: with 5 states and index 2, the last 2 go. If redo is still possible, the
                // choice changed nothing and the states stay.
                if (!EditorUndo.CanRedo)
                {
                    states.RemoveRange(now + 1, states.Count - now - 1);
                }
                if (State() is var next && next != states[now])
                {
                    states.Add(next);
                    now++;
                }
            }
            Assert.Equal(states[now], State());
        }
        // Finally walks back through the remaining steps to the first state.
        while (now > 0)
        {
            EditorUndo.Undo();
            Assert.Equal(states[--now], State());
        }
        Assert.Empty(Errors);

        void ChangeMap(int choice)
        {
            // The random values are drawn before the choice is looked at. A seed therefore always
            // gives the same sequence for the same map.
            var used = Enumerable.Range(1, 60).Where(layers.HasLayer).ToArray();
            var layer = used[random.Next(used.Length)];
            var pieces = Root.Pieces.ToArray();
            var piece = pieces.Length > 0 ? pieces[random.Next(pieces.Length)].gameObject : null;
            var (z, y) = (random.Next(-9, 9), random.Next(-5, 5));
            switch (choice)
            {
                // Three points at a distance of 1.2 make one stroke, which may hit existing pieces
                // or add several, but counts as one step.
                case < 9:
                    Draw(new[] { Ground, Crate, Tree, FarHills, Water }[random.Next(5)], (z, y), (z + 1.2f, y), (z + 2.4f, y));
                    break;
                // Without any piece on the map, this case and the next two fall through to the
                // default and merely select a layer.
                case 9 when piece is not null:
                    Tools.Delete(piece);
                    break;
                case 10 when piece is not null:
                    Tools.Copy(piece);
                    break;
                case 11 when piece is not null:
                    // BeginMove returns the action that completes the move. Changing the position
                    // between the two calls makes it a single undo step.
                    var end = EditorRuntime.BeginMove(piece.transform);
                    Root.ModifyPiece(piece, () => piece.transform.position += new Vector3(0, y, z));
                    end();
                    break;
                case 12:
                    EditorRuntime.ToggleWeapon(Root.WeaponPoints.First(), random.Next(7));
                    break;
                case 13:
                    ((Action[])[layers.CreateBackDecLayer, layers.CreateTerrainLayer, layers.CreateForeDecLayer])[random.Next(3)]();
                    break;
                // The list of layers has no delete button for the first ground layer.
                case 14 or 15 when layer != 21:
                    layers.DeleteLayer(layer);
                    break;
                // Only a neighbour with an index above 0 can be swapped. At the end of the list
                // the default case selects the layer instead.
                case 16 or 17 when (choice == 16 ? layers.GetUpLayerIndex(layer) : layers.GetDownLayerIndex(layer)) is > 0 and var target:
                    EditorRuntime.SwapLayers(layer, target);
                    break;
                default:
                    layers.SelectLayer(layer);
                    break;
            }
        }

        static string State() => Root.SerializeToJson();
    }

    [Theory]
    [InlineData(Tree, 3.5f, 1)]
    [InlineData(Finish, 4.5f, 1)]
    [InlineData(Finish, 7, 7)]
    [InlineData(Slab, 3.5f, 3.5f)]
    [InlineData(Ball, 1.5f, 1.9f)]
    [InlineData(Mine, 1.8f, 1)]
    [InlineData(HiddenSpikes, 1.5f, 1)]
    [InlineData(Lantern, 3.5f, 4, 4.5f)]
    [InlineData(Lantern, 2.3f, 4, 4.5f)]
    [InlineData(Lantern, 1.2f, 1, 4.5f)]
    public void PiecesSnapToGroundOrCeiling(int pieceId, float height, float expectedY, float ground = 0.5f)
    {
        // The cell reaches half a unit above and below its centre. With 0.5 its top is at 1, where
        // trees and finishes land. With 4.5 its underside is at 4, where the lantern hangs when
        // drawn at 3.5 or 2.3, but not at 1.2. A finish drawn at 7 is too high to come down and
        // stays there.
        Draw(Ground, (0.5f, ground));
        Draw(pieceId, (0.5f, height));
        var piece = Root.Pieces.Last().transform;
        Assert.Equal(expectedY, piece.position.y, 0.01f);
        // Ending a move without having moved must not shift the piece again: a snapped position
        // stays as it is.
        Root.OnEndMoveObject(piece.gameObject);
        Assert.Equal(expectedY, piece.position.y, 0.01f);
    }

    [Fact]
    public void LanternHangsFromSlope()
    {
        Draw(Slab, (0.5f, 0.5f));
        var ceiling = Root.Pieces.Last().transform;
        (ceiling.position, ceiling.eulerAngles, ceiling.localScale) = (4 * Vector3.up, new Vector3(45, 0, 0), 4 * Vector3.one);
        // The slab is a square of 4 by 4 standing on its corner, with its centre at y 4. The
        // corner is at 4 - 2√2, about 1.17. The lantern is 1.5 to the side of it, where the slope
        // of 45 degrees is 1.5 higher, at about 2.67.
        Draw(Lantern, (1.5f, 1));
        // The lowest corner is below the middle.
        Assert.Equal(4 - 2 * MathF.Sqrt(2) + 1.5f, Root.Pieces.Last().transform.position.y, 0.01f);
    }

    [Fact]
    public void FinishesDontOverlap()
    {
        // Both finishes would come down to the top of the same cell. Two pieces in total means the
        // ground and a single finish.
        Draw(Ground, (0.5f, 0.5f));
        Draw(Finish, (0.5f, 2));
        Draw(Finish, (0.5f, 3));
        Assert.Equal(2, Root.Pieces.Count());
    }

    /// <summary>The ground is 8 units long, and rotated around the middle of the map.</summary>
    [Theory]
    [InlineData(Slab, 0, 1.5f, 4.5f)]
    [InlineData(Slab, 30, 0.5f, 4.83f)]
    [InlineData(Slab, 30, 3.5f, 3.1f)]
    [InlineData(Ramp, 0, 1.5f, 2)]
    public void TreesStandOnGroundOffTheGrid(int pieceId, float turn, float position, float foot)
    {
        // The piece is enlarged to 8 units around y 0.5, so the level slab has its top at 4.5.
        // Turned by 30 degrees, its surface is at 0.5 + 4 / cos 30° - z · tan 30°, which is 4.83
        // at z 0.5 and 3.1 at z 3.5. The ramp has a slope of 45 degrees, which gives 2 at z 1.5.
        Draw(pieceId, (0.5f, 0.5f));
        var ground = Root.Pieces.Last().transform;
        (ground.position, ground.eulerAngles, ground.localScale) = (Vector3.up / 2, new Vector3(turn, 0, 0), 8 * Vector3.one);
        // Drawn 0.3 beside the middle of the cell and half a unit too high. The tree must snap
        // sideways to the middle and then go down to the surface at that point.
        Draw(Tree, (position + 0.3f, foot + 0.5f));
        Assert.Equal(foot, Root.Pieces.Last().transform.position.y, 0.01f);
    }

    [Fact]
    public void BackdropsAndWaterHaveTheirOwnLayers()
    {
        // Dragging a backdrop leaves one piece, not a row. It goes to layer 3 although the layer
        // for ground is selected.
        Draw(FarHills, (0, 0), (8, 0));
        Draw(Tree, (5, 5));
        // A tree goes to the selected layer, first 21 and now 3, while water goes to 45 whatever
        // is selected.
        EditorLayerMgr.ins.SelectLayer(3);
        Draw(Tree, (0, 0));
        Draw(Water, (0, 5));
        Assert.Equal([$"{FarHills} 3", $"{Tree} 21", $"{Tree} 3", $"{Water} 45"],
            Serializable.Map.FromJson(Root.SerializeToJson())!.objects.Select(piece => $"{piece.prefab} {piece.layerIndex}").Order());
    }

    /// <summary>The map is from a time when there was no limit for decorations, or from a friend's file.</summary>
    [Fact]
    public void ExcessDecorationsAreKept()
    {
        var map = new Serializable.Map { theme = 4, layers = [new() { layerIndex = 21 }, new() { layerIndex = 3 }] };
        // Puts 2500 trees on layer 3 and the two solid pieces last, so that leaving out pieces
        // simply by their order in the file would lose the solid ones.
        map.objects.AddRange(Enumerable.Range(0, 2500).Select(static i => Piece(Tree, 3, i % 9, 0)).Append(Piece(Crate, 21, 0, 0)).Append(Piece(Ground, 21, 0, -3)));
        Open(map.ToJson());
        var all = Root.SerializeToJson();
        var tree = Root.Pieces.First(static piece => piece is MapObjectDecorate).gameObject;
        // Decorations beyond the limit are kept, but no more can be added: the copy is refused and
        // the saved text stays the same.
        Tools.Copy(tree);
        Assert.Equal(all, Root.SerializeToJson());
        Tools.SelectObject(tree);
        EditorLayerMgr.ins.DeleteLayer(3);
        Assert.Null(EditorSelection.activeGameObject);
        Assert.Equal(2, Root.Pieces.Count());
        EditorUndo.Undo();
        // Uses the same object as before the layer was deleted, so the undo has to bring back the
        // object itself and not a replacement.
        Tools.Delete(tree);
        EditorUndo.Undo();
        // The text also shows the order of the pieces, so a restored tree must return to its old
        // place in the list.
        Assert.Equal(all, Root.SerializeToJson());

        // Authors test the map with all decorations. Others get only some of them, but all solid pieces.
        Assert.Equal(0, MapValidator.ReadForPlay(all, isOwn: true)!.OmittedPieces);
        Assert.Equal(
            [$"{Crate}", $"{Ground}"], MapValidator.ReadForPlay(all)!.objects.Select(static piece => piece.prefab).Where(static prefab => prefab != $"{Tree}"));
        // Publishing is stricter than keeping or playing: the same map is rejected, and the
        // message gives the count and the limit.
        Assert.Equal("Too much decor to publish: 2500 of 500", MapValidator.GetPublishError(Serializable.Map.FromJson(all)!));

        static Serializable.MapObject Piece(int pieceId, int layer, float z, float y) =>
            new() { prefab = $"{pieceId}", layerIndex = layer, transform = new() { position = new(0, y, z) } };
    }

    [Fact]
    public void FullMapRejectsMorePieces()
    {
        // The limit is static and shared with other tests, so its value is kept and put back at
        // the end.
        var maxPieces = DevConfig.MapEditorMaxAllowMapObjectNumber;
        DevConfig.MapEditorMaxAllowMapObjectNumber = 1;
        Draw(Crate, (0, 0));
        // A deleted piece doesn't count towards the limit, so the crate at 5 is accepted. The one
        // at 9 is refused and leaves no undo step: the two undos remove the second crate and bring
        // back the first.
        Tools.UpdateWithDelete(Vector3.zero);
        Draw(Crate, (5, 5));
        Draw(Crate, (9, 9));
        Assert.Single(Root.Pieces);
        EditorUndo.Undo();
        EditorUndo.Undo();
        Assert.Single(Root.Pieces);
        DevConfig.MapEditorMaxAllowMapObjectNumber = maxPieces;
    }

    [Fact]
    public void MouseAndKeyboardShortcutsWork()
    {
        // Opens a map through a stroke far from the middle and undoes it, so that the clicks below
        // start on an empty map.
        Draw(Crate, (100, 100));
        EditorUndo.Undo();
        var (view, input, middle) = (EditorView.ins!, Game.input, new Vector2(568, 320));
        Game.RunFrames(5);
        // The first click closes the explanation.
        Click(0);
        Game.RunFrames(30);
        Tools.currentSelectId = Crate;
        Click(0);
        var crate = Assert.Single(Root.Pieces).transform;
        // The crate snaps to the grid, so it may be up to a unit away from the point that was
        // clicked.
        Assert.Equal(0, Vector3.Distance(view.ToMap(middle), crate.position), 1f);

        input.Scroll(new Vector2(0, 3));
        Game.RunFrames();
        Assert.True(view.Size < 11);
        // The right mouse button deletes the piece under it, whatever tool is chosen.
        Click(1);
        Assert.Empty(Root.Pieces);
        Press(KeyCode.LeftControl, KeyCode.Z);
        Assert.Single(Root.Pieces);

        Tools.SelectObject(crate.gameObject);
        var before = crate.position;
        Press(KeyCode.RightArrow);
        Assert.Equal(before + new Vector3(0, 0, -0.5f), crate.position);
        // Moves the crate off the grid. If the slight slip of 3 pixels below counted as a drag,
        // the crate would snap and its position would change.
        crate.position += new Vector3(0, 0.1f, 0.1f);
        before = crate.position;
        MapEditorMgr.ins.touchBehaviour = TouchBehaviour.Select;
        ClickAndSlip(view.ToScreen(before), 3);
        Assert.Equal(before, crate.position);
        // Wherever a handle is grabbed, nothing jumps.
        ClickAndSlip((Vector2)MapEditorUIMgr.ins!.GetPanel<UIPanelMapEditorOperation>()!.transform.Find("btn_right")!.position + new Vector2(12, 8), 11);
        Assert.Equal(1, crate.localScale.x, 0.02f);
        // Copies the crate, deletes one of the two and saves, so the file on disk must hold
        // exactly one piece.
        Press(KeyCode.LeftControl, KeyCode.D);
        Press(KeyCode.Delete);
        Press(KeyCode.LeftControl, KeyCode.S);
        Assert.Single(Serializable.Map.FromJson(LocalMaps.GetFile(EditedMap.Current!.Id).Read())!.objects);

        var position = view.transform.position;
        // With space held, dragging moves the view instead of drawing. The mouse goes right, so
        // the map follows it and the view goes left, towards positive z.
        Press(KeyCode.Space, KeyCode.Mouse0, () => input.MoveMouse(middle + new Vector2(100, 0)));
        Assert.True(view.transform.position.z > position.z);
        Assert.Single(Root.Pieces);

        void ClickAndSlip(Vector2 position, float offset)
        {
            Game.RunFrames(30);
            input.MoveMouse(position);
            Press(KeyCode.Mouse0, meanwhile: () => input.MoveMouse(position + new Vector2(offset, 0)));
        }

        void Click(int button)
        {
            input.MoveMouse(middle);
            Press(KeyCode.Mouse0 + button);
        }

        // The first key stays down while the second is pressed, which makes it a combination such
        // as Ctrl+Z. Frames run after each change so that the editor sees it, and "meanwhile"
        // happens while both are held.
        void Press(KeyCode first, KeyCode second = KeyCode.None, Action? meanwhile = null)
        {
            foreach (var key in new[] { first, second }.Where(key => key != KeyCode.None))
            {
                input.Press(key);
                Game.RunFrames();
            }
            meanwhile?.Invoke();
            Game.RunFrames(2);
            input.Release(second);
            input.Release(first);
            Game.RunFrames(2);
        }
    }

    [Fact]
    public void UndoKeyEndsStroke()
    {
        Draw(Crate, (0, 0));
        var (view, input, crate) = (EditorView.ins!, Game.input, Root.Pieces.Single().transform);
        var position = crate.position;
        Game.RunFrames(30);
        // The first click closes the explanation.
        Stroke(position, position, null);
        Game.RunFrames(30);
        // Ctrl+Z comes halfway through a stroke above the crate. The part already drawn
        // disappears, and the rest of the movement with the button still down must add nothing.
        Stroke(position + 2 * Vector3.up, position + new Vector3(0, 2, 6), KeyCode.Z);
        Assert.Equal([crate], Root.Pieces.Select(static piece => piece.transform));
        // The undo also keeps the pen, which rests on the piece, from becoming the select tool and dragging the piece along.
        Stroke(position, position + 3 * Vector3.up, KeyCode.Z);
        EditorUndo.Redo();
        Assert.Equal(position, crate.position);
        // Another mouse button doesn't delete the piece that is being dragged.
        Tools.ChooseTool(TouchBehaviour.Select);
        Stroke(position, position + 3 * Vector3.up, KeyCode.Mouse1);
        // The drag goes on to its full 3 units, and the crate is neither deleted nor hidden.
        Assert.Equal((position + 3 * Vector3.up, true), (crate.position, crate.gameObject.activeSelf));

        // Goes halfway, presses Ctrl with the given key while the left button stays down, then
        // finishes the movement. Without a key it is a plain stroke.
        void Stroke(Vector3 from, Vector3 to, KeyCode? key)
        {
            Move(from);
            input.Press(KeyCode.Mouse0);
            Game.RunFrames(2);
            Move(Vector3.Lerp(from, to, 0.5f));
            if (key is { } pressed)
            {
                input.Press(KeyCode.LeftControl);
                input.Press(pressed);
                Game.RunFrames(2);
                input.Release(pressed);
                input.Release(KeyCode.LeftControl);
                Game.RunFrames(40);
            }
            Move(to);
            input.Release(KeyCode.Mouse0);
            Game.RunFrames(2);
        }

        void Move(Vector3 position)
        {
            input.MoveMouse(view.ToScreen(position));
            Game.RunFrames(2);
        }
    }

    private void Open(string json)
    {
        // Loads the map the way the editor comes back from a test play: it reads the text from
        // record_json. The text must be set before Return, and pieces can be checked only after
        // the frames that follow.
        MapObjectRoot.record_json = json;
        EditorCommands.Return();
        Game.RunFrames(3);
    }

    /// <summary>Presses at the first position (z, y) and drags to the others. Opens a new map first, if there is none.</summary>
    private void Draw(int pieceId, params (float Z, float Y)[] positions)
    {
        if (MapObjectRoot.ins is null)
        {
            EditorCommands.GoMapEditor(theme_id: 4, mode: 0);
            Game.RunFrames(3);
        }
        // Needs at least one position, and a single one is a click. The stroke passes through the
        // input manager, so snapping, limits and undo apply as for a player, and the whole stroke
        // is one undo step.
        Tools.currentSelectId = pieceId;
        Tools.Press(new Vector3(0, positions[0].Y, positions[0].Z));
        foreach (var (z, y) in positions.Skip(1))
        {
            Tools.Drag(new Vector3(0, y, z));
        }
        Tools.Release();
    }
}
