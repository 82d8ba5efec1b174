using Client.Core;
using Client.Data;
using Client.Maps;

namespace Client.MapEditor;

/// <summary>Lets players try out what they have built, and come back.</summary>
public static class TestPlay
{
    private const string Scene = "MapEditorPreview";

    /// <summary>Asks for confirmation if players would fall at once or there are no weapons; shows the reason if the map can't be played.</summary>
    public static void Start()
    {
        if (MapObjectRoot.ins is not { } root)
        {
            return;
        }
        if (!root.CanGoStartPreview(out var error))
        {
            UICommonDialog.ins?.ShowOK(error, null, "提示");
        }
        else if (root.HasGroundForPlayers || EditedMap.Current?.AllowsStartPointsInAir == true || UICommonDialog.ins is not { } dialog)
        {
            CheckWeapons(root);
        }
        else
        {
            dialog.ShowYesNo(
                "The players start with no ground below them. Move them first?", ShowSpawnPoints, AcceptStartsInAir, "Move them", "Play anyway", null, "提示");
        }
    }

    private static void ShowSpawnPoints() => MapEditorMgr.ins.StartPlacing(MapEditorStep.SpawnPoint);

    private static void AcceptStartsInAir()
    {
        EditedMap.Current?.AllowsStartPointsInAir = true;
        Start();
    }

    private static void CheckWeapons(MapObjectRoot root)
    {
        // Races need no weapons.
        if (MapEditorConfig.CurrentMapGameMode == MapGameMode.Parkour || root.WeaponPoints.Any(static point => point.HasAnyWeapon)
            || EditedMap.Current?.IsFistFight == true || UICommonDialog.ins is not { } dialog)
        {
            Play();
        }
        else
        {
            dialog.ShowYesNo("您的武器出生点未配置任何枪支掉落，确定本地图为肉搏战？", AcceptFistFight, null, "Play with fists", "Keep building", null, "提示");
        }
    }

    private static void AcceptFistFight()
    {
        EditedMap.Current?.IsFistFight = true;
        Play();
    }

    private static void Play()
    {
        if (MapObjectRoot.ins is { } root)
        {
            // Ends the current undo step.
            MapEditorInputMgr.ins.Release();
            // Writes a backup at once, in case the game crashes.
            EditedMap.Current?.PrepareBackup(root)();
            // Also stores the JSON, which the test plays.
            root.SerializeToJson(mergeColliders: true);
            EditedMap.Current?.Suspend(root);
            SceneMgr.LoadLevel(Scene);
        }
    }
}
