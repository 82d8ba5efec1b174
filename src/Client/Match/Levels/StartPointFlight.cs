using System.Collections;
using Client.Cameras;
using Client.Core;
using Client.Player;

namespace Client.Match;

/// <summary>Carries a character through the air to their start point in the next level, and makes them stand upright on the way.</summary>
internal static class StartPointFlight
{
    private const float Delay = 0.3f;
    private const float Duration = 1;
    private const float ArcHeight = 1.5f;

    public static IEnumerator FlyTo(Vector3 position, PlayerRootScript fighter)
    {
        yield return new WaitForSecondsRealtime(Delay);
        // Celebrated winners stay in view until the next level is in position behind them.
        while (CloseUp.ins is { HidesLevel: true } && GameMgr.ins is { has_run_game_round_over: false })
        {
            yield return null;
        }
        if (fighter == null || GameMgr.ins is { has_run_game_round_over: true })
        {
            yield break;
        }
        // The winner of the previous level has been celebrated until now.
        Object.DestroyImmediate(fighter.GetComponent<Cheering>());
        // A close-up that is still moving toward the winner would show an empty spot.
        CloseUp.ins?.Leave();
        var start = fighter.hipRig.position;
        var straighten = fighter.FetchComponent<RestPose>().CreateStandUpMotion();
        for (var time = 0f; time < Duration && fighter != null && !fighter.IsCelebrating; time += Time.deltaTime)
        {
            var progress = Mathf.SmoothStep(0, 1, time / Duration);
            straighten(progress, Vector3.Lerp(start, position, progress) + new Vector3(0, ArcHeight * 4 * progress * (1 - progress), 0));
            yield return null;
        }
        if (fighter != null && !fighter.IsCelebrating)
        {
            straighten(1, position);
        }
    }
}
