using System.Collections;
using Client.Cameras;
using Client.MapObjects;
using Client.Player;

namespace Client.Match;

/// <summary>In races nobody is out: fallen runners come back at their checkpoint, or at the start.</summary>
internal static class Comeback
{
    /// <summary>Real seconds, unless the room has its own.</summary>
    private const int Wait = 1;

    /// <summary>In the last of them the view goes ahead.</summary>
    private const int Way = 1;

    /// <summary>Above the checkpoint's foot.</summary>
    private const float CheckpointHeight = 1.8f;

    /// <summary>The runner has died. Some races decide themselves how it goes on.</summary>
    public static void FromFall(GameMgr match, PlayerRootScript fighter)
    {
        Protection.Remove(fighter);
        if (match.Rules.Race?.HoldsFallen() != true)
        {
            match.StartCoroutine(Later(match, fighter));
        }
    }

    /// <summary>A task: after a moment the runner comes back.</summary>
    public static IEnumerator Later(GameMgr match, PlayerRootScript fighter)
    {
        var wait = match.Ticket.Race?.ReviveTime ?? Wait;
        if (PlayerRootScript.IsSelf(fighter))
        {
            match.Rules.Race?.ComesBackIn(wait);
        }
        yield return new WaitForSecondsRealtime(Math.Max(0, wait - Way));
        if (PlayerRootScript.IsSelf(fighter) && fighter.info.isNotAlive && PlaceOf(match, fighter) is { } place)
        {
            BattleCameras.ins?.Expect(place);
        }
        yield return new WaitForSecondsRealtime(Math.Min(wait, Way));
        // Meanwhile the next round may have come, or be on its way: it brings everybody back by itself.
        if (fighter != null && fighter.info.isNotAlive && !match.KillLocking)
        {
            Now(match, fighter);
        }
    }

    public static void Now(GameMgr match, PlayerRootScript? fighter)
    {
        if (fighter == null || PlaceOf(match, fighter) is not { } place || match.Rules.Race is not null && match.has_run_game_round_over)
        {
            return;
        }
        match.CheckAllPlayer();
        if (Revival.Bring(match, fighter, place))
        {
            Revival.Show(place.z, place.y - (CheckpointOf(match, fighter) is null ? Revival.StartPointHeight : CheckpointHeight));
            match.Rules.Race?.CameBack();
        }
    }

    /// <summary>Null in a level without any.</summary>
    private static Vector3? PlaceOf(GameMgr match, PlayerRootScript fighter) =>
        (CheckpointOf(match, fighter) is { } checkpoint ? checkpoint.transform.position + new Vector3(0, CheckpointHeight, 0) : match.topSceneLevelInfo?.StartPointOf(1)) is { } place
            ? place with { x = 0 } : null;

    private static SyncMapObjectParkourRevivePoint? CheckpointOf(GameMgr match, PlayerRootScript fighter) =>
        match.Ticket.Race is { EnableRevivePoint: false } ? null : SyncMapObjectParkourRevivePoint.Find(fighter.info.parkour_revive_point_id);
}
