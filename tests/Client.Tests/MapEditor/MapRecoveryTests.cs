/*
 * Plays through crashes, interrupted writes and damaged files in the map editor, and checks which
 * versions of a map can still be read afterwards. A typical test opens the editor, places crates,
 * lets a backup or save happen, calls SimulateCrash and then asks Recovery what it offers.
 * CountPieces checks the stored result through LocalMaps, while MapObjectRoot.ins shows what the
 * open scene holds. The open map is static state in EditedMap, so a test copies Id before it
 * simulates a crash, and Dispose closes whatever is still open.
 */
using Client.Data;
using Client.MapEditor;
using Client.Maps;

namespace Client.Tests.MapEditor;

/// <summary>A map that is being built survives crashes, interruptions and damaged files.</summary>
public sealed class MapRecoveryTests : GameTest
{
    private const int Crate = 11001;
    private const int FirstGroundLayer = 21;

    /// <summary>
    /// Evaluated anew at each use, so it follows the open map: it changes when another map is
    /// opened and when a conflicting save moves the work to a new id. It throws if no map is open.
    /// </summary>
    private static string Id => EditedMap.Current!.Id;

    public override void Dispose()
    {
        // SimulateCrash leaves map "1" open, and EditedMap is static, so the map is closed before
        // the base class cleans up.
        EditedMap.Close();
        base.Dispose();
    }

    [Fact]
    public void MapIsRestoredAfterCrash()
    {
        OpenEditor();
        PlacePiece(0);
        PlacePiece(5);
        WaitForBackup();
        var id = Id;
        // The backup exists by now, but it belongs to the map that is still open, so it must not
        // be offered.
        Assert.False(Recovery.HasRecover());
        Assert.Equal(id, PreferencesExt.GetString("___auto_save_tmp_id"));
        SimulateCrash();
        Assert.True(Recovery.HasRecover());
        Assert.True(Recovery.RecoverAuto());
        Assert.Equal("", PreferencesExt.GetString("___auto_save_tmp_id"));
        Assert.StartsWith(id + ":", PreferencesExt.GetString("__local_map_version_time"));
        Assert.False(Recovery.HasRecover());
        Assert.Equal(2, CountPieces(id));
        // Opens the recovered map again to show that its two pieces reach the scene too, not only
        // the file.
        Assert.True(EditorCommands.RequestEditorLocalMap(id));
        Game.RunFrames(3);
        Assert.Equal(2, MapObjectRoot.ins!.Pieces.Count());
    }

    [Fact]
    public void BackupIsKeptWhileItCannotBeRead()
    {
        OpenEditor();
        PlacePiece(0);
        WaitForBackup();
        SimulateCrash();
        var backup = Directory.GetFiles(LocalStorageMapTmp.ins.GetRootDirectory(), "*auto_save_tmp.json").Single();
        // FileShare.None makes other attempts to open the file fail. HasRecover must then answer
        // false without deleting the backup, which the next check finds again.
        using (File.Open(backup, FileMode.Open, FileAccess.Read, FileShare.None))
        {
            Assert.False(Recovery.HasRecover());
        }
        Assert.True(Recovery.HasRecover());
        // Content that can't be parsed won't get better by waiting, so here HasRecover deletes the
        // file as well as answering false.
        File.WriteAllText(backup, "damaged");
        Assert.False(Recovery.HasRecover());
        Assert.False(File.Exists(backup));
    }

    [Fact]
    public void SavedMapIsNotRestored()
    {
        OpenEditor();
        EditorCommands.SaveAndLeave();
        Game.RunFrames(3);
        Assert.Empty(LocalMaps.All());
        // An empty new map isn't kept. Now no map is open.
        var scene = SceneManager.activeScene;
        EditorCommands.SaveAndLeave();
        Game.RunFrames(3);
        Assert.Same(scene, SceneManager.activeScene);
        OpenEditor();
        PlacePiece(0);
        Assert.True(EditorCommands.HasChanged);
        WaitForBackup();
        Assert.True(EditorCommands.Save());
        // Runs as long as WaitForBackup does, so that an automatic backup made after the save
        // would show up here.
        Game.Run(11);
        Assert.False(EditorCommands.HasChanged);
        SimulateCrash();
        Assert.False(Recovery.HasRecover());
    }

    [Fact]
    public void MapSavedDuringTestPlayIsNotRestored()
    {
        OpenEditor();
        PlacePiece(0);
        (EditedMap.Current!.AllowsStartPointsInAir, EditedMap.Current.IsFistFight) = (true, true);
        TestPlay.Start();
        Game.RunFrames(10);
        Assert.Null(MapObjectRoot.ins);
        // The name is changed while no editor scene exists, so the save has to work from what
        // EditedMap keeps during test play.
        MapEditorStroageData.current_map_name = "New name";
        Assert.True(EditorCommands.Save());
        EditorCommands.Return();
        Game.RunFrames(3);
        Assert.False(EditorCommands.HasChanged);
        Game.Run(11);
        SimulateCrash();
        Assert.False(Recovery.HasRecover());
    }

    [Fact]
    public void LateBackupDoesNotRestoreClosedMap()
    {
        OpenEditor();
        PlacePiece(0);
        // PrepareBackup returns the write as a delegate. Calling it only after Close imitates a
        // slow write that ends late: it succeeds, yet its result must not be offered.
        var writeBackup = EditedMap.Current!.PrepareBackup(MapObjectRoot.ins!);
        EditedMap.Close();
        Assert.True(writeBackup());
        Assert.False(Recovery.HasRecover());
    }

    [Fact]
    public void MapIsRestoredAfterSceneChange()
    {
        OpenEditor();
        PlacePiece(0);
        PlacePiece(5);
        var id = Id;
        // A stored preview of the map shows an outdated state once the map is recovered, so
        // recovery must delete it. Only its existence is checked, so an empty file will do.
        var preview = Path.Combine(LocalStorageMapCaptureImage.ins.GetRootDirectory(), $"tmp{id}_456_256.jpg");
        File.WriteAllText(preview, "");
        // Leaves the editor without saving and without waiting for the timer, so the backup must
        // come from the scene change itself.
        Game.Load("GameLobby");
        Game.RunFrames(3);
        Assert.Null(MapObjectRoot.ins);
        Assert.True(Recovery.HasRecover());
        Assert.True(Recovery.RecoverAuto());
        Assert.Equal((2, false), (CountPieces(id), File.Exists(preview)));
    }

    [Fact]
    public void OpeningAnotherMapKeepsBothSeparate()
    {
        OpenEditor();
        PlacePiece(0);
        Assert.True(EditorCommands.Save());
        var first = Id;
        OpenEditor();
        PlacePiece(0);
        PlacePiece(5);
        // An extra layer, a placing step and a selection, together with the undo history, are left
        // behind on purpose. Opening the first map must reset them all.
        EditorLayerMgr.ins.CreateForeDecLayer();
        MapEditorMgr.ins.StartPlacing(MapEditorStep.WeaponSpawn);
        MapEditorInputMgr.ins.SelectObject(MapObjectRoot.ins!.Pieces.First().gameObject);
        var second = Id;
        Assert.True(EditorCommands.RequestEditorLocalMap(first));
        Game.RunFrames(3);
        Assert.Equal((false, false, MapEditorStep.MapObject), (EditorUndo.CanUndo, EditorCommands.HasChanged, MapEditorMgr.ins.CurrentStep));
        Assert.Null(EditorSelection.activeGameObject);
        Assert.Equal([FirstGroundLayer], Enumerable.Range(1, 60).Where(EditorLayerMgr.ins.HasLayer));
        SimulateCrash();
        Assert.True(Recovery.RecoverAuto());
        // The second map was never saved, so its two pieces come from the backup; they must not
        // end up in the first map, which keeps one.
        Assert.Equal((1, 2), (CountPieces(first), CountPieces(second)));
    }

    [Fact]
    public void OldBackupDoesNotOverwriteNewerMap()
    {
        OpenEditor();
        PlacePiece(0);
        WaitForBackup();
        var id = Id;
        SimulateCrash();
        Assert.True(LocalMaps.GetFile(id).Write("""{"TAG_FOR_MAP_JSON":true,"objects":[{},{},{}]}"""));
        // Moves the file's time a minute ahead, so it counts as newer than the backup however
        // coarse the file system's clock is.
        File.SetLastWriteTimeUtc(LocalMaps.GetFile(id).Path, DateTime.UtcNow.AddMinutes(1));
        Assert.True(Recovery.RecoverAuto());
        // Neither version is lost: the backup's single piece and the newer file's three pieces end
        // up under separate ids.
        Assert.Equal([1, 3], LocalStorageMapTmp.ins.GetExistAllFileWithoutExt().Select(CountPieces).Order());
    }

    [Fact]
    public void TwoEditorsOfOneMapKeepBothVersions()
    {
        OpenEditor();
        PlacePiece(0);
        Assert.True(EditorCommands.Save());
        var originalId = Id;
        // Plays the part of a second editor that writes the same file between two saves of this
        // one.
        Assert.True(LocalMaps.GetFile(originalId).Write("""{"TAG_FOR_MAP_JSON":true,"objects":[{},{},{}]}"""));
        PlacePiece(5);
        Assert.True(EditorCommands.Save());
        // The second save must notice the foreign change and store its two pieces under a new id,
        // leaving the three pieces under the original one.
        Assert.Equal((3, 2), (CountPieces(originalId), CountPieces(Id)));
    }

    [Fact]
    public void DamagedFileFallsBackToPreviousVersion()
    {
        OpenEditor();
        PlacePiece(0);
        Assert.True(EditorCommands.Save());
        PlacePiece(5);
        Assert.True(EditorCommands.Save());
        var path = LocalMaps.GetFile(Id).Path;
        // Cuts the JSON off after 200 characters. The file held two pieces, so a count of one
        // proves that the earlier save was read.
        File.WriteAllText(path, File.ReadAllText(path)[..200]);
        Assert.Equal(1, CountPieces(Id));
        // The damaged state doesn't replace the backup of the good one.
        PlacePiece(9);
        Assert.True(EditorCommands.Save());
        File.WriteAllText(path, "");
        // Three pieces were saved last, but that file is now empty. The count of one still comes
        // from the first save.
        Assert.Equal(1, CountPieces(Id));

        // An unreadable map can be removed from the list.
        File.WriteAllText(path + ".earlier", "");
        // Shares the id but is a separate file, which Find returns once the local map is gone.
        Assert.True(LocalMaps.GetFile(Id, isForGallery: true).Write("""{"TAG_FOR_MAP_JSON":true,"objects":[{}]}"""));
        Assert.True(LocalMaps.Delete(Id));
        Assert.Empty(LocalMaps.All());
        // The map for the public gallery with the same id isn't deleted.
        Assert.Equal(1, CountPieces(Id));
    }

    [Fact]
    public void UnsavableMapStaysOpen()
    {
        OpenEditor();
        PlacePiece(0);
        WaitForBackup();
        // A directory at the map's path makes writing the file fail, so SaveAndLeave must neither
        // close the editor nor drop the backup.
        Directory.CreateDirectory(LocalMaps.GetFile(Id).Path);
        EditorCommands.SaveAndLeave();
        Game.RunFrames(3);
        Assert.Single(MapObjectRoot.ins!.Pieces);
        SimulateCrash();
        Assert.True(Recovery.HasRecover());
    }

    [Fact]
    public void MapsSurviveLoginAndServerChange()
    {
        StaticData.uuid = null;
        OpenEditor();
        PlacePiece(0);
        Assert.True(EditorCommands.Save());
        // Maps are looked up by their id alone, so logging in, switching accounts and logging out
        // must not hide them.
        StaticData.uuid = "88";
        Assert.Equal(1, CountPieces(Id));
        StaticData.uuid = "3";
        Assert.Equal([Id], LocalMaps.All());
        StaticData.uuid = null;
        Assert.Equal(1, CountPieces(Id));
        Assert.Equal([Id], LocalStorageMapTmp.ins.GetExistAllFileWithoutExt());
    }

    [Fact]
    public void CrashDuringTestPlayKeepsWeaponPoints()
    {
        OpenEditor();
        PlacePiece(0);
        MapObjectRoot.ins!.WeaponPoints.First().Toggle(1);
        EditedMap.Current!.AllowsStartPointsInAir = true;
        TestPlay.Start();
        Game.RunFrames(10);
        Assert.Null(MapObjectRoot.ins);
        var id = Id;
        // Simulates an impatient second click: the first editor is closed before the map is loaded in it.
        EditorCommands.Return();
        EditorCommands.Return();
        Game.RunFrames();
        SimulateCrash();
        Assert.True(Recovery.RecoverAuto());
        var map = Serializable.Map.FromJson(LocalMaps.Find(id, out _)!.Read())!;
        // One piece, four start points and four weapon points: the points must survive even though
        // the editor scene was gone when the crash came.
        Assert.Equal((1, 4, 4), (map.objects.Count, map.spawn.points.Count, map.weapon_spawn_points.points.Count));
    }

    [Fact]
    public void MapsNamedAfterOtherAccountsAreAdopted()
    {
        Preferences.SetString("map_owner", "88");
        // Account and map; a third part marks a map for the public gallery.
        foreach (var name in new[] { "88_1", "88_1 copy", "3_2", "41_4_1" })
        {
            File.WriteAllText(Path.Combine(LocalStorageMapTmp.ins.GetRootDirectory(), name + ".json"), """{"TAG_FOR_MAP_JSON":true,"version":"a.b","objects":[{}]}""");
        }
        LocalStorageMgr.CheckAll();
        // "88_1" becomes map 1 and "3_2" map 2. "41_4_1" can be found as 4 but isn't listed, and
        // neither is the copy.
        Assert.Equal(["1", "2"], LocalMaps.All().Order());
        Assert.All(["1", "2", "4"], id => Assert.Equal(1, CountPieces(id)));
        // The map opens despite its invalid version number.
        Assert.True(EditorCommands.RequestEditorLocalMap("2"));
    }

    /// <summary>
    /// Reads the stored map, not the scene. A map that can't be found causes an exception instead
    /// of counting as zero.
    /// </summary>
    private static int CountPieces(string id) => Serializable.Map.FromJson(LocalMaps.Find(id, out _)!.Read())!.objects.Count;

    /// <summary>Simulates that the editor has crashed just after it backed up all changes, and has released its lock on the backup.</summary>
    private static void SimulateCrash() => EditedMap.Open("1", isForGallery: false);

    /// <summary>Waits for the automatic backup, which is made every few seconds.</summary>
    private void WaitForBackup()
    {
        // Passes the backup interval in game time. The file may appear later, so frames keep
        // running below for up to a minute of real time.
        Game.Run(11);
        Assert.True(SpinWait.SpinUntil(() =>
        {
            Game.RunFrames();
            return Directory.GetFiles(LocalStorageMapTmp.ins.GetRootDirectory(), "*auto_save_tmp.json").Length > 0;
        }, 60_000));
    }

    private void OpenEditor()
    {
        EditorCommands.GoMapEditor(theme_id: 4, mode: 0);
        // The scene isn't ready at once; these frames let it load before pieces are placed.
        Game.RunFrames(3);
    }

    /// <summary>
    /// Clicks once at the given z. Tests use 0, 5 and 9 to keep the crates apart.
    /// </summary>
    private static void PlacePiece(float z)
    {
        MapEditorInputMgr.ins.currentSelectId = Crate;
        MapEditorInputMgr.ins.Press(new Vector3(0, 0, z));
        MapEditorInputMgr.ins.Release();
    }
}
