using System.Collections;
using Client.Cameras;
using Client.MapObjects;
using Client.Player;

namespace Client.Match;

/// <summary>Revives dead fighters at their last checkpoint, or at the start: in races, and in wide levels of matches without a room.</summary>
internal static class CheckpointRespawn
{
    /// <summary>Real seconds between death and revival, unless the room's settings define another delay.</summary>
    private const int RespawnDelay = 1;

    /// <summary>How many real seconds before the revival the camera goes there.</summary>
    private const int CameraLeadTime = 1;

    /// <summary>The height of a revived fighter's hip above the foot of the checkpoint.</summary>
    private const float RespawnHeight = 1.8f;

    /// <summary>Called when a fighter has died. Some races handle the revival by themselves.</summary>
    public static void ScheduleRespawn(GameMgr match, PlayerRootScript fighter)
    {
        SpawnProtection.Remove(fighter);
        if (match.Rules.Race?.TryHandleDeath() != true)
        {
            match.StartCoroutine(RespawnLater(match, fighter));
        }
    }

    /// <summary>A coroutine that revives the fighter after the delay.</summary>
    public static IEnumerator RespawnLater(GameMgr match, PlayerRootScript fighter)
    {
        var wait = match.Setup.RaceRules?.ReviveTime ?? RespawnDelay;
        if (PlayerRootScript.IsSelf(fighter))
        {
            match.Rules.Race?.OnRespawnScheduled(wait);
        }
        yield return new WaitForSecondsRealtime(Math.Max(0, wait - CameraLeadTime));
        if (PlayerRootScript.IsSelf(fighter) && fighter.info.isNotAlive && GetRespawnPosition(match, fighter) is { } position)
        {
            BattleCameras.ins?.PrepareRespawn(position.Hip);
        }
        yield return new WaitForSecondsRealtime(Math.Min(wait, CameraLeadTime));
        // The next level may have started meanwhile, or be loading: it revives everybody by itself.
        if (fighter != null && fighter.info.isNotAlive && !match.KillLocking)
        {
            RespawnNow(match, fighter);
        }
    }

    public static void RespawnNow(GameMgr match, PlayerRootScript? fighter)
    {
        if (fighter == null || GetRespawnPosition(match, fighter) is not { } position || match.Rules.Race is not null && match.has_run_game_round_over)
        {
            return;
        }
        // Removes destroyed fighters from the match.
        match.CheckAllPlayer();
        if (LevelRespawn.Revive(match, fighter, position.Hip))
        {
            LevelRespawn.ShowFlashAt(position.Hip.z, position.Ground);
            match.Rules.Race?.OnRespawned();
        }
    }

    /// <summary>Null if there is neither a checkpoint nor a start point.</summary>
    private static (Vector3 Hip, float Ground)? GetRespawnPosition(GameMgr match, PlayerRootScript fighter)
    {
        if (match.Setup.RaceRules is not { EnableRevivePoint: false }
            && SyncMapObjectParkourRevivePoint.Find(fighter.info.parkour_revive_point_id) is { } checkpoint)
        {
            var foot = checkpoint.transform.position;
            return (new Vector3(0, foot.y + RespawnHeight, foot.z), foot.y);
        }
        return match.topSceneLevelInfo?.FindStartPoint(seat: 1) is { } start ? (start with { x = 0 }, start.y - StartPositions.Height) : null;
    }
}
