using System.Collections;
using Client.Cameras;
using Client.Data;
using Client.Hud;
using Client.Links;
using Client.MapObjects;
using Client.Match;
using Client.Player;

namespace Client.Modes;

/// <summary>Whoever waits in a created room may romp about in the town: nobody can get hurt there.</summary>
internal static class RoomLobby
{
    private const string Town = "City";
    private const float Street = 3;

    /// <summary>Where the view ends: the street is longer than most levels are wide.</summary>
    private const float End = 31;

    /// <summary>The room's rules hide the right part of the view, and nobody shall stand behind them.</summary>
    private const float EndBehindRules = 35;

    /// <summary>The town is smaller than a level.</summary>
    private const float View = 0.7f;

    /// <summary>A task that lasts until the first level stands.</summary>
    public static IEnumerator Run(GameMgr match)
    {
        // The town's walls stand where levels end, and that kills.
        match.edgebox_gaming.SetActive(false);
        match.edgebox_gaming.SetLeft(End);
        match.edgebox_gaming.SetRight(-EndBehindRules);
        yield return SceneMgr.LoadLevelAdditiveAsync(Town);
        var number = 0;
        foreach (var thing in MainCityScene.ins!.GetComponentsInChildren<SyncableObject>(true))
        {
            // Everybody kicks the same ball.
            thing.SetLevelNumber(++number);
            thing.SetLevelRunning(true);
        }
        if (match.IsInLobby)
        {
            Base.Events.ins.FireLua("UI", "Show", "UIPanelBattleLobbyJoinOrCreateRoom", 3);
            Base.Events.ins.FireLua("uib", "SetBloodBarVisible", false);
        }
        if (IBattleLink.Live.IsHost)
        {
            // It happened before anybody could see it.
            match.CreatedRoom.BecomeHost();
        }
        else
        {
            match.CreatedRoom.ShowRules();
        }
        UIRankList.ins?.SetVisible(true);
        BattleCameras.ins?.EnableWildMileeFollowCamera();
        Zoom(View);
        HashSet<PlayerRootScript> here = [];
        while (match.IsInLobby)
        {
            foreach (var fighter in match.characterAllList)
            {
                if (fighter != null && here.Add(fighter))
                {
                    fighter.info.Shelter.Hold(match);
                    fighter.PutHipAt(new Vector3(0, Street, 3 - fighter.info.id_in_room * 2));
                    fighter.Hold(false);
                }
            }
            yield return null;
        }
        foreach (var fighter in here)
        {
            if (fighter != null)
            {
                fighter.info.Shelter.Release(match);
            }
        }
        match.edgebox_gaming.Reset();
        while (match.topSceneLevelInfo is null)
        {
            yield return null;
        }
        Zoom(1);
        UIRankList.ins?.SetVisible(true);
        SceneMgr.UnloadLevel(Town);
    }

    private static void Zoom(float share)
    {
        foreach (var camera in BattleCameras.ins?.All ?? [])
        {
            camera.GetComponent<AutoFixedCameraSize>()!.Share = share;
        }
    }
}
