using System.Collections;
using Client.MapObjects;
using Client.Player;

namespace Client.Match;

/// <summary>In races nobody is out: fallen runners come back at their checkpoint, or at the start.</summary>
internal static class Comeback
{
    /// <summary>Real seconds, unless the room has its own.</summary>
    private const int Wait = 1;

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
        yield return new WaitForSecondsRealtime(wait);
        // Meanwhile the next round may have come, or be on its way: it brings everybody back by itself.
        if (fighter != null && fighter.info.isNotAlive && !match.KillLocking)
        {
            Now(match, fighter);
        }
    }

    public static void Now(GameMgr match, PlayerRootScript? fighter)
    {
        if (fighter == null || match.topSceneLevelInfo?.StartPointOf(1) is not { } start || match.Rules.Race is not null && match.has_run_game_round_over)
        {
            return;
        }
        match.CheckAllPlayer();
        var checkpoint = match.Ticket.Race is { EnableRevivePoint: false } ? null : SyncMapObjectParkourRevivePoint.Find(fighter.info.parkour_revive_point_id);
        var place = checkpoint is null ? start : checkpoint.transform.position + new Vector3(0, CheckpointHeight, 0);
        place.x = 0;
        if (!Revival.Bring(match, fighter, place))
        {
            return;
        }
        if (checkpoint is null)
        {
            Revival.ShowAt(start);
        }
        else
        {
            Revival.Show(place.z, place.y - CheckpointHeight);
        }
        match.Rules.Race?.CameBack();
    }
}
