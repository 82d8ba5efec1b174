using System.Collections;
using Client.Data;
using Client.Match;
using Client.Player;

namespace Client.Modes;

/// <summary>A map, played alone: another player's, or a race of the game's own against the clock.</summary>
public sealed class GameOfflineMode : MapRunner
{
    /// <summary>The id of the map to play.</summary>
    public static string map_preview_uuid
    {
        get => MatchSetup.ForScenesWithoutRoom.MapId;
        set => MatchSetup.ForScenesWithoutRoom = MatchSetup.ForScenesWithoutRoom with { MapId = value };
    }

    /// <summary>The content of the map to play, as JSON.</summary>
    public static string LoadMapJson
    {
        get => MatchSetup.ForScenesWithoutRoom.MapJson;
        set => MatchSetup.ForScenesWithoutRoom = MatchSetup.ForScenesWithoutRoom with { MapJson = value };
    }

    /// <summary>Null in other scenes.</summary>
    public static GameOfflineMode? ins => GameMgr.ins?.ext as GameOfflineMode;

    protected override string MainScene => "GameOfflineMode";

    /// <summary>Loads the scene with this map; does nothing if the id is empty.</summary>
    public static void GoOfflineMapPreview(string? uuid)
    {
        if (!string.IsNullOrEmpty(uuid))
        {
            map_preview_uuid = uuid;
            SceneMgr.LoadLevel("GameOfflineMode");
        }
    }

    /// <summary>Chooses one of the game's own levels, by its number in the scene table. The caller then loads the scene.</summary>
    public static void ChooseLevel(int level)
    {
        if (ConfigLoader.ins?.GetConfig<ConfigScene>()?.scenes.Find(scene => scene.index == level) is { map: { } map } scene)
        {
            (map_preview_uuid, LoadMapJson) = (scene.name, ContentFiles.ReadText(map) ?? "");
        }
    }

    public override void OnStart(GameMgr mgr)
    {
        if (map_preview_uuid.Length == 0)
        {
            SceneMgr.LoadLevel("GameLogin");
            return;
        }
        base.OnStart(mgr);
    }

    /// <summary>In races: reloads the map and revives the player.</summary>
    public void GameOfflineModeReloadMapAndRevivePlayer() => StartCoroutine(ReloadMapAndRevivePlayer());

    private IEnumerator ReloadMapAndRevivePlayer()
    {
        // The number of the map's scene: one of two, between which reloading alternates.
        if (mapindex == 0 || PlayerRootScript.self is not { } fighter || ParkourGameMgr.ins is null)
        {
            yield break;
        }
        fighter.SetFrozen(true);
        var oldScene = mapindex;
        // Until the map is loaded into the other scene, a second call finds nothing to reload.
        mapindex = 0;
        yield return SceneMgr.UnloadLevel(oldScene);
        yield return LoadMap(GetNextMapIndex(oldScene));
        fighter.SetFrozen(false);
        ParkourGameMgr.ins?.Restart();
        ParkourGameMgr.ins?.RevivePlayerForce();
    }
}
