/*
 * Checks that PlayableMap leaves the built-in maps unchanged, refuses to share maps that can't be
 * played, and copes with extreme values. The last theory takes one text through both uses: first
 * the editor, by way of the static MapObjectRoot.record_json and EditorDoor.Return, then a preview
 * match with two players. Host.Step and Host.Run drive the game in between, and Dispose closes the
 * edited map so that the next test starts without it.
 */
using Client.Core;
using Client.Data;
using Client.MapEditor;
using Client.Maps;
using Client.Player;

namespace Client.Tests.Maps;

public sealed class PlayableMapTests : GameTest
{
    private const string Ground = """{"prefab":"14004","layerIndex":21},{"prefab":"14004","layerIndex":21,"transform":{"position":{"z":1}}}""";

    public override void Dispose()
    {
        EditedMap.Close();
        base.Dispose();
    }

    [Fact]
    public void OurOwnMapsComeThroughUnchanged()
    {
        var files = new[] { "levels", "gallery" }.SelectMany(static folder => ContentFiles.List(folder, ".json")).ToArray();
        // Guards against an empty list, for which Assert.All would pass.
        Assert.True(files.Length > 30);
        Assert.All(files, static file =>
        {
            var json = ContentFiles.ReadText(file)!;
            // Comparing with a plain read and write hides differences in layout and shows only
            // changes made by ReadForPlay.
            Assert.Equal(Serializable.Map.FromJson(json)!.ToJson(), PlayableMap.ReadForPlay(json)!.ToJson());
            Assert.True(PlayableMap.IsShareable(json));
        });
    }

    /// <summary>
    /// The cases are a prefab of the wrong type, an empty list of pieces and nesting beyond the
    /// limit.
    /// </summary>
    [Theory]
    [InlineData("""{"objects":[{"prefab":5}]}""")]
    [InlineData("""{"objects":[]}""")]
    [InlineData("""{"objects":[{}],"a":[[[[[[[[[[[[[[[[[]]]]]]]]]]]]]]]]]}""")]
    public void WhatNobodyCanPlayIsNotShared(string json) => Assert.False(PlayableMap.IsShareable(json));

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
    public void WhateverAMapSaysItCanBeEditedAndPlayed(string members, string piece, int count = 1)
    {
        // The filter removes the empty piece of the first cases, which would leave a comma at the
        // end of the list. The remainder of 40 keeps z between 0 and 39, so many large pieces
        // overlap.
        var pieces = string.Join(',', Enumerable.Range(0, count).Select(i => piece.Replace("N", $"{i % 40}")).Prepend(Ground).Where(static text => text.Length > 0));
        // Members given by the case follow the fixed ones and override them where a name occurs
        // twice.
        MapObjectRoot.record_json = $$"""{"TAG_FOR_MAP_JSON":true,"theme":4,"layers":[{"layerIndex":21}],"objects":[{{pieces}}],{{members}}}""";
        var json = MapObjectRoot.record_json;
        EditorDoor.Return();
        Host.Step(3);
        // Nothing is lost for the player whose map it is.
        Assert.Equal(Serializable.Map.FromJson(json)!.objects.Count, Serializable.Map.FromJson(MapObjectRoot.ins!.SerializeToJson())!.objects.Count);
        // Play must begin from the same text as the editor did, not from what the editor may have
        // left in the field.
        MapObjectRoot.record_json = json;
        var before = GC.GetTotalAllocatedBytes();
        SceneMgr.LoadLevel("MapEditorPreview");
        Host.Run(2);
        Assert.Equal(2, Object.FindObjectsOfType<PlayerRootScript>().Length);
        // Total allocations are measured, not memory in use, so repeated waste in each frame adds
        // up; 300 << 20 is 300 MiB.
        Assert.InRange(GC.GetTotalAllocatedBytes() - before, 0, 300 << 20);
        // Errors that mention a map object or the Chinese word for component are accepted, since a
        // piece may be reported and left out. An error with none of these words fails the test.
        Assert.DoesNotContain(Errors, static error => !error.Contains("map object") && !error.Contains("MapObject") && !error.Contains("组件"));
    }
}
