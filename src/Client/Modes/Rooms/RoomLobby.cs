using System.Collections;
using Client.Cameras;
using Client.Data;
using Client.Hud;
using Client.MapObjects;
using Client.Match;
using Client.Multiplayer;
using Client.Player;

namespace Client.Modes;

/// <summary>Puts players who wait in a custom room into the town, where they can play without taking damage.</summary>
internal static class RoomLobby
{
    private const string TownScene = "City";
    private const float DropHeight = 3;

    /// <summary>The distance from the middle of the town to the left edge, near which the view stops: farther than in most levels.</summary>
    private const float LeftDistance = 31;

    /// <summary>The same for the right edge: so far that the panel with the room's rules hides nobody.</summary>
    private const float RightDistance = 35;

    /// <summary>The size of the view relative to that in levels: here it needn't show a whole fight.</summary>
    private const float ViewScale = 0.7f;

    /// <summary>The width that the panel with the room's rules covers, in units of the scene.</summary>
    private const float RulesPanelWidth = 10;

    /// <summary>A coroutine that lasts until the first level has been loaded. Players who join a running match never see the town.</summary>
    public static IEnumerator Run(GameMgr match)
    {
        while (match.Members.OwnSeat == 0)
        {
            yield return null;
        }
        if (match.IsInLobby)
        {
            yield return LoadTown(match);
        }
        while (match.topSceneLevelInfo is null)
        {
            if (match.Levels.Stage == LevelStage.Loading && MainCityScene.ins is { } townScene)
            {
                LevelTransition.MoveOutOfTheWay(townScene);
            }
            yield return null;
        }
        BattleCameras.ins?.SetFraming();
        UIRankList.ins?.SetVisible(true);
        if (MainCityScene.ins is { } town)
        {
            // Hides the town at once, since unloading it takes some time.
            town.gameObject.SetActive(false);
            SceneMgr.UnloadLevel(TownScene);
        }
    }

    private static IEnumerator LoadTown(GameMgr match)
    {
        // The town's walls are where levels have their deadly edges.
        match.edgebox_gaming.SetActive(false);
        yield return SceneMgr.LoadLevelAdditiveAsync(TownScene);
        if (!match.IsInLobby)
        {
            // The match has begun in the meantime: its first level is loading, or already there.
            yield break;
        }
        match.edgebox_gaming.SetLeft(LeftDistance);
        match.edgebox_gaming.SetRight(-RightDistance);
        var number = 0;
        foreach (var obj in MainCityScene.ins!.GetComponentsInChildren<SyncableObject>(true))
        {
            // Synchronizes the town's loose objects, so that everybody kicks the same ball.
            obj.SetId(++number);
            obj.SetLevelRunning(true);
        }
        HashSet<PlayerRootScript> placed = [];
        PlaceNewcomers(match, placed);
        BattleCameras.ins?.StayWithPlayer(ViewScale, RulesPanelWidth);
        Base.Events.ins.FireLua("UI", "Show", "UIPanelBattleLobbyJoinOrCreateRoom", 3);
        Base.Events.ins.FireLua("uib", "SetBloodBarVisible", false);
        // Updates the panel, which has missed these events.
        match.CustomRoom.OnMembersChanged(hasJoined: false);
        if (IBattleConnection.Live.IsHost)
        {
            match.CustomRoom.OnBecameHost();
        }
        else
        {
            match.CustomRoom.ShowRules();
        }
        UIRankList.ins?.SetVisible(true);
        while (match.IsInLobby)
        {
            PlaceNewcomers(match, placed);
            yield return null;
        }
        foreach (var fighter in placed)
        {
            if (fighter != null)
            {
                fighter.info.Invulnerability.Release(match);
            }
        }
        match.edgebox_gaming.Reset();
    }

    /// <summary>Puts fighters who are new in the room into the town.</summary>
    private static void PlaceNewcomers(GameMgr match, HashSet<PlayerRootScript> placed)
    {
        foreach (var fighter in match.characterAllList)
        {
            if (fighter != null && placed.Add(fighter))
            {
                fighter.info.Invulnerability.Hold(match);
                fighter.MoveHipTo(new Vector3(0, DropHeight, 3 - fighter.info.id_in_room * 2));
                fighter.SetFrozen(false);
            }
        }
    }
}
