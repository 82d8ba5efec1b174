using System.Collections;
using Client.Cameras;
using Client.MapObjects;
using Client.Player;

namespace Client.Match;

/// <summary>Revives runners in races, where nobody is out: at their last checkpoint, or at the start.</summary>
internal static class CheckpointRespawn
{
    /// <summary>Real seconds from the death on, unless the room has a time of its own.</summary>
    private const int RespawnDelay = 1;

    /// <summary>Real seconds before the revival in which the camera moves ahead.</summary>
    private const int CameraLeadTime = 1;

    /// <summary>Above the foot of the checkpoint.</summary>
    private const float CheckpointHeight = 1.8f;

    /// <summary>Called when a runner has died. Some races decide by themselves what follows.</summary>
    public static void Respawn(GameMgr match, PlayerRootScript fighter)
    {
        SpawnProtection.Remove(fighter);
        if (match.Rules.Race?.DelaysRevival() != true)
        {
            match.StartCoroutine(RespawnLater(match, fighter));
        }
    }

    /// <summary>A coroutine that revives the runner after a moment.</summary>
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
        // The next round may have come meanwhile, or be on its way: it revives everybody by itself.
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
        match.CheckAllPlayer();
        if (LevelRespawn.Revive(match, fighter, position.Hip))
        {
            LevelRespawn.Show(position.Hip.z, position.Ground);
            match.Rules.Race?.OnRespawned();
        }
    }

    /// <summary>Null in a level without start points.</summary>
    private static (Vector3 Hip, float Ground)? GetRespawnPosition(GameMgr match, PlayerRootScript fighter)
    {
        if (match.Setup.RaceRules is not { EnableRevivePoint: false }
            && SyncMapObjectParkourRevivePoint.Find(fighter.info.parkour_revive_point_id) is { } checkpoint)
        {
            var foot = checkpoint.transform.position;
            return (new Vector3(0, foot.y + CheckpointHeight, foot.z), foot.y);
        }
        return match.topSceneLevelInfo?.FindStartPoint(1) is { } start ? (start with { x = 0 }, start.y - StartPositions.Height) : null;
    }
}
