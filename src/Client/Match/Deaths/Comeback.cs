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
            BattleCameras.ins?.Expect(place.Hip);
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
        if (Revival.Bring(match, fighter, place.Hip))
        {
            Revival.Show(place.Hip.z, place.Ground);
            match.Rules.Race?.CameBack();
        }
    }

    /// <summary>Null in a level without any.</summary>
    private static (Vector3 Hip, float Ground)? PlaceOf(GameMgr match, PlayerRootScript fighter)
    {
        if (match.Ticket.Race is not { EnableRevivePoint: false } && SyncMapObjectParkourRevivePoint.Find(fighter.info.parkour_revive_point_id) is { } checkpoint)
        {
            var foot = checkpoint.transform.position;
            return (new Vector3(0, foot.y + CheckpointHeight, foot.z), foot.y);
        }
        return match.topSceneLevelInfo?.StartPointOf(1) is { } start ? (start with { x = 0 }, start.y - StartPlaces.Height) : null;
    }
}
