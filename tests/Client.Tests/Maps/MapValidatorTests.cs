/*
 * Checks which maps MapValidator accepts and what the editor and a match make of unusual ones.
 * ReadForPlay returns a map without the pieces that aren't allowed or exceed a limit, while
 * IsShareable and GetPublishError only judge. The editor tests put a text into the static
 * MapObjectRoot.record_json, call EditorCommands.Return, run a few frames and read the map back
 * with SerializeToJson. As the edited map outlives a test, Dispose closes it.
 */
using Client.Data;
using Client.MapEditor;
using Client.MapObjects;
using Client.Maps;
using Client.Player;

namespace Client.Tests.Maps;

public sealed class MapValidatorTests : GameTest
{
    /// <summary>
    /// Two neighbouring cells of ground, put before the tested piece so that the map has a floor.
    /// </summary>
    private const string Ground = """{"prefab":"14004","layerIndex":21},{"prefab":"14004","layerIndex":21,"transform":{"position":{"z":1}}}""";

    public override void Dispose()
    {
        // Closed while the game still exists; the base class ends it afterwards.
        EditedMap.Close();
        base.Dispose();
    }

    [Fact]
    public void BuiltInMapsAreShareableAndReadUnchanged()
    {
        var files = new[] { "levels", "gallery" }.SelectMany(static folder => ContentFiles.List(folder, ".json")).ToArray();
        // Assert.All passes on an empty list, so a wrong folder would otherwise go unnoticed.
        Assert.True(files.Length > 30);
        Assert.All(files, static file =>
        {
            var json = ContentFiles.ReadText(file)!;
            // Both sides are parsed and written anew, so differences in spacing don't count, only
            // what ReadForPlay changes.
            Assert.Equal(Serializable.Map.FromJson(json)!.ToJson(), MapValidator.ReadForPlay(json)!.ToJson());
            Assert.True(MapValidator.IsShareable(json));
        });
    }

    /// <summary>
    /// A wrong type, a map without pieces and nesting that is too deep must all give false, not an
    /// exception.
    /// </summary>
    [Theory]
    [InlineData("""{"objects":[{"prefab":5}]}""")]
    [InlineData("""{"objects":[]}""")]
    [InlineData("""{"objects":[{}],"a":[[[[[[[[[[[[[[[[[]]]]]]]]]]]]]]]]]}""")]
    public void UnplayableMapIsNotShareable(string json) => Assert.False(MapValidator.IsShareable(json));

    /// <summary>In this map most numbers have many digits, and the ground lies on several layers.</summary>
    [Fact]
    public void LargestMapIsShareableWithAllPieces()
    {
        // The server rejects longer texts, both for publishing and as a backup.
        const int longest = 512_000;
        // The editor's limits and the limits in a match differ, so the longest text is checked for
        // both.
        Assert.InRange(CreateFullMap(PieceLimits.GetMaxPlaced).ToJson().Length, 0, longest);
        var map = CreateFullMap(PieceLimits.GetMaxInMatch);
        // Makes sure that the merge did produce boxes, so that the checks below cover merged
        // ground too.
        Assert.True(map.colliders.Count > 0);
        var json = map.ToJson();
        Assert.InRange(json.Length, 0, longest);
        Assert.True(MapValidator.IsShareable(json));
        Assert.Equal(json, MapValidator.ReadForPlay(json)!.ToJson());
        Assert.Equal("", MapValidator.GetPublishError(map));
        // One more copy of the last piece exceeds its limit.
        map.objects.Add(map.objects[^1]);
        Assert.False(MapValidator.IsShareable(map.ToJson()));

        static Serializable.Map CreateFullMap(Func<PieceCategory, int> getMaxCount)
        {
            // The character is written as an escape of six characters, so the 1100 in name and
            // brief take 6600 in the text.
            var map = new Serializable.Map { theme = 4, name = new string('山', 100), brief = new string('山', 1000) };
            map.layers.AddRange(Enumerable.Range(1, 60).Select(static number => new Serializable.MapLayer { layerIndex = number, moveFactorX = 0.123f, moveFactorY = 0.123f }));
            for (var i = 0; i < getMaxCount(PieceCategory.Ground); i++)
            {
                // Spreads the ground over six layers in rows of ten, using whole-number division.
                // For i = 67 the layer is 22, z is -249.5 and y is -99.5.
                map.objects.Add(CreatePiece("14004", 21 + i % 6, i / 60 - 100.5f, i / 6 % 10 - 250.5f, 1));
            }
            foreach (var (prefab, category) in new[] { ("11003", PieceCategory.Solid), ("11048", PieceCategory.Gadget), ("11015", PieceCategory.Decor) })
            {
                // Places repeat after 50 pieces, in five rows of ten: i = 37 gives y 9.877 and z
                // -25.123. Overlaps don't matter here, as only the count and the length of the
                // text do.
                for (var i = 0; i < getMaxCount(category); i++)
                {
                    // The first are bridges, of which each has ten moving parts.
                    map.objects.Add(
                        CreatePiece(
                            category == PieceCategory.Solid && i < 50 ? "11008" : prefab, 21, i % 50 / 10 * 20 - 50.123f, i % 10 * 25 - 200.123f, 1.123f));
                }
            }
            // Runs once all pieces are in the list, since it joins neighbouring ground into the
            // separate terrain and collider lists.
            TerrainMerge.Merge(map);
            return map;
        }

        // Scale 1 stands for ground, which stays unrotated; other pieces get a rotation with all
        // three decimals to lengthen the text.
        static Serializable.MapObject CreatePiece(string prefab, int layer, float y, float z, float scale) => new()
        {
            prefab = prefab, layerIndex = layer, decorateIndex = 16,
            transform = new() { position = new(0, y, z), scale = new(scale, scale, scale), rotation = new(scale == 1 ? 0 : 123.123f, 0, 0) },
        };
    }

    /// <summary>The map has an unknown theme, a missing layer, an old version number with current piece numbers, and ground with parallax.</summary>
    [Fact]
    public void ForeignMapKeepsThemeAndPieces()
    {
        const string foreign = """
            {"TAG_FOR_MAP_JSON":true,"version":"1.0","theme":25,"layers":[{"layerIndex":21,"moveFactorX":0.5,"moveFactorY":0.5},{"layerIndex":50,"moveFactorX":0.5}],
            "objects":[{"prefab":"14004","layerIndex":21},{"prefab":"11015","layerIndex":7,"transform":{"position":{"x":3400}}},{"prefab":"11015","layerIndex":50,"transform":{"position":{"x":-2900}}}]}
            """;
        // Opens the map in the editor, as after test play.
        MapObjectRoot.record_json = foreign;
        EditorCommands.Return();
        Game.RunFrames(3);
        var saved = Serializable.Map.FromJson(MapObjectRoot.ins!.SerializeToJson())!;
        Assert.Equal(25, saved.theme);
        // The piece on layer 7, which the map doesn't declare, keeps its number but moves to the
        // end.
        Assert.Equal([("14004", 21), ("11015", 50), ("11015", 7)], saved.objects.Select(static piece => (piece.prefab, piece.layerIndex)));
        // The ground gets its edges.
        Assert.Equal((int)DecrateType.LeftTopRightBottom, saved.objects[0].decorateIndex);

        var level = LevelScenes.AddEmptyLevel();
        level.LoadFromJson(foreign);
        var layers = level.GetComponentInChildren<EditorSerializeObjectsRoot>()!.Layers;
        // The camera moves by 10 along z. Layer 50 with factor 0.5 follows by 1.5, while layer 21
        // ignores the same factor because it carries ground.
        layers.OnCameraMove(new Vector3(0, 10, 10));
        // The ground never moves with the camera, so that it is at the same position on all clients.
        Assert.Equal((0, 1.5f), (layers.GetLayerByIndex(21)!.position.z, layers.GetLayerByIndex(50)!.position.z));
        // Pieces as far away as x 3400 and -2900 count as scenery and aren't dropped.
        Assert.Equal(0, level.CurrentSerializeMap!.OmittedPieces);
    }

    [Fact]
    public void GroundOfOldMapsIsConverted()
    {
        // Supplies a conversion table with a single entry, from 48 to 14004. The cache is cleared
        // before reading so that the table is seen, and again afterwards so that it doesn't affect
        // later tests.
        AddUpdatedFile(
            "lua/tables/OldComponentIndex_config.lua", "TBX = TBX or {} TBX.OldComponentIndex_config = { { prefab_name = '25/48', index_id = 14004 } }"u8);
        GameConfig.ClearCache();
        const string box = """{"prefab":"48","transform":{"scale":{"x":1,"y":1,"z":3}}}""";
        var map = MapValidator.ReadForPlay($$"""{"version":"1.0","theme":25,"objects":[{{box}}],"colliders":[{{box}}]}""")!;
        GameConfig.ClearCache();
        // The same box is treated differently by list: among the objects its scale becomes 1,
        // among the colliders it keeps its length of 3.
        Assert.Equal([("14004", 1), ("14004", 3)], map.objects.Concat(map.colliders).Select(static piece => (piece.prefab, piece.transform.scale.z)));
    }

    /// <summary>
    /// Unknown names and pieces that don't belong in a list vanish completely. Others are cut to a
    /// number: of 4000 huge pieces of ground 24 remain, whichever list they are in.
    /// </summary>
    [Theory]
    [InlineData("objects", "0/boulder", 1000, 0)]
    [InlineData("objects", "unknown", 1000, 0)]
    [InlineData("objects", "11071", 3, 1)]
    [InlineData("objects", "14004", 4000, 24)]
    [InlineData("terrain", "14004", 4000, 24)]
    [InlineData("terrain", "11001", 10, 0)]
    [InlineData("colliders", "14004", 4000, 24)]
    public void OnlyAllowedPiecesAreRead(string list, string prefab, int count, int expected)
    {
        var piece = """{"prefab":"?","transform":{"scale":{"x":1000,"y":1000,"z":1000}}}""".Replace("?", prefab);
        var map = MapValidator.ReadForPlay($$"""{"{{list}}":[{{string.Join(',', Enumerable.Repeat(piece, count))}}]}""")!;
        // Adds up all three lists, so a piece that was moved to another list instead of being
        // dropped would still be counted.
        Assert.Equal(expected, map.objects.Count + map.terrain.Count + map.colliders.Count);
    }

    /// <summary>Each of these once froze the game, filled the memory or threw in every frame.</summary>
    [Theory]
    [InlineData(""" "MapInfoMode":1,"map_parkour":{"edgebox_left":2500000,"edgebox_right":-2500000,"edgebox_up":1e30,"edgebox_down":-21} """, "")]
    [InlineData(""" "MapInfoMode":1,"map_parkour":{"edgebox_left":-50,"edgebox_right":50,"edgebox_up":-30,"edgebox_down":30} """, "")]
    [InlineData(""" "MapInfoMode":2,"map_expansion":{} """, "")]
    [InlineData(""" "MapInfoMode":77,"theme":-5,"spawn":{"points":[{"y":1e30},{"z":3e38},{"x":-3e38},{}]} """, "")]
    [InlineData(""" "version":"99999999999.1" """, """{"prefab":"11001","layerIndex":21,"transform":{"position":{"y":3},"rotation":{"x":3e38},"scale":{"x":-1}}}""")]
    [InlineData(""" "version":"1.0" """, """{"prefab":"../../../../UI/Panel/UIPanelMapMenu/UIPanelMapMenu"}""")]
    [InlineData(""" "brief":"" """, """{"prefab":"11001","transform":{"position":{"y":1e30},"scale":{"z":0}}}""")]
    [InlineData(""" "brief":"" """, """{"prefab":"11001","layerIndex":21,"transform":{"position":{"y":3}}}""", 4000)]
    [InlineData(""" "brief":"" """, """{"prefab":"11002","layerIndex":21,"transform":{"position":{"y":3,"z":N},"scale":{"x":8,"y":8,"z":8}}}""", 190)]
    public void MaliciousMapCanBeEditedAndPlayed(string members, string piece, int count = 1)
    {
        // N becomes a z from 0 to 39, so 190 pieces pile up in 40 places. An empty piece is
        // filtered out, since the comma after the ground would make the text invalid.
        var pieces = string.Join(',', Enumerable.Range(0, count).Select(i => piece.Replace("N", $"{i % 40}")).Prepend(Ground).Where(static text => text.Length > 0));
        // The extra members come last because the last of two equal names wins: a theme of -5
        // among them replaces the 4.
        MapObjectRoot.record_json = $$"""{"TAG_FOR_MAP_JSON":true,"theme":4,"layers":[{"layerIndex":21}],"objects":[{{pieces}}],{{members}}}""";
        var json = MapObjectRoot.record_json;
        EditorCommands.Return();
        Game.RunFrames(3);
        // The player loses nothing of their own map.
        Assert.Equal(Serializable.Map.FromJson(json)!.objects.Count, Serializable.Map.FromJson(MapObjectRoot.ins!.SerializeToJson())!.objects.Count);
        // The field is static and the editor has used it since, so the text is set again before
        // the preview reads it.
        MapObjectRoot.record_json = json;
        var before = GC.GetTotalAllocatedBytes();
        SceneMgr.LoadLevel("MapEditorPreview");
        Game.Run(2);
        Assert.Equal(2, Object.FindObjectsOfType<PlayerRootScript>().Length);
        // The counter includes memory that has been freed since, so short-lived garbage counts
        // too. The limit is 300 MiB for loading and two seconds of play.
        Assert.InRange(GC.GetTotalAllocatedBytes() - before, 0, 300 << 20);
        Assert.Empty(Errors);
    }
}
