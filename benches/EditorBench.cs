using Client.Data;
using Client.MapEditor;
using Client.Match;

/// <summary>The speed of the map editor, mostly with about the largest map that can be published.</summary>
internal static class EditorBench
{
    private const int Ground = 14004;

    [Bench("map editor: open the largest map", 500, "ms", Runs = 5)]
    private static double OpenLargestMap() => MeasureInEditor(static host => Measure.Milliseconds(1, () => OpenLargest(host)));

    [Bench("map editor: frame time while placing pieces on a full map", 8, "ms", Runs = 5)]
    private static double PlacePieces() => MeasureInEditor(static host =>
    {
        OpenLargest(host);
        (DevConfig.MapEditorMaxAllowGridMapObjectNumber, var limitBefore) = (1000, DevConfig.MapEditorMaxAllowGridMapObjectNumber);
        var tools = MapEditorInputMgr.ins;
        tools.currentSelectId = Ground;
        tools.Press(new Vector3(0, -5.5f, -10));
        var z = -10f;
        var frameTime = Measure.Milliseconds(60, () =>
        {
            tools.Drag(new Vector3(0, -5.5f, z += 1));
            host.RunFrames();
        });
        DevConfig.MapEditorMaxAllowGridMapObjectNumber = limitBefore;
        return frameTime;
    });

    [Bench("map editor: undo a stroke of 300 cells", 100, "ms", Runs = 5)]
    private static double UndoStroke() => MeasureInEditor(static host =>
    {
        EditorCommands.GoMapEditor(theme_id: 4, mode: 0);
        host.RunFrames(3);
        var tools = MapEditorInputMgr.ins;
        tools.currentSelectId = Ground;
        tools.Press(new Vector3(0, 0.5f, 0.5f));
        for (var i = 1; i < 300; i++)
        {
            tools.Drag(new Vector3(0, i / 30 + 0.5f, (i / 30 % 2 == 0 ? i % 30 : 29 - i % 30) + 0.5f));
        }
        tools.Release();
        return Measure.Milliseconds(1, EditorUndo.Undo);
    });

    [Bench("map editor: start a test of the largest map", 1000, "ms", Runs = 5)]
    private static double StartTestPlay() => MeasureInEditor(static host =>
    {
        OpenLargest(host);
        // The editor would first ask about a map without weapons, or with start points in the air.
        MapObjectRoot.ins!.WeaponPoints.First().Toggle(weapon: 0);
        EditedMap.Current!.AllowsStartPointsInAir = true;
        return Measure.Milliseconds(1, () =>
        {
            TestPlay.Start();
            while (GameMgr.ins is not { characterAllList.Count: > 0 })
            {
                host.RunFrames();
            }
        });
    });

    /// <summary>Closes the map at the end, while the folder with its backup still exists.</summary>
    private static double MeasureInEditor(Func<HeadlessHost, double> measure)
    {
        using var host = new HeadlessHost();
        ResourcesMgr.EnsureLoaders();
        var result = measure(host);
        EditedMap.Close();
        return result;
    }

    private static void OpenLargest(HeadlessHost host)
    {
        MapObjectRoot.record_json = LevelBench.LargestLevelJson;
        // Opens the map in record_json, as after test play.
        EditorCommands.Return();
        host.RunFrames(2);
    }
}
