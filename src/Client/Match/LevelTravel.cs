/*
 * Slides a level's root vertically in unscaled time; Arrive and Leave return the coroutine, which
 * moves nothing until it is run.
 */
using System.Collections;
using Client.MapObjects;
using Client.Presentation;

namespace Client.Match;

/// <summary>Levels come up from below and sink away again, like the scenery of a theatre. Nothing in them moves by itself meanwhile.</summary>
internal static class LevelTravel
{
    private const float Depth = -24;
    private const float ArrivalTime = 0.75f;
    private const float LeavingTime = 0.5f;

    public static IEnumerator Arrive(SceneLevelInfo level) => Move(level, Depth, 0, ArrivalTime, Ease.OutBack);

    public static IEnumerator Leave(SceneLevelInfo level)
    {
        // Happens at the call itself, since this method is no iterator.
        level.GetComponentInChildren<SceneLevelBackwardsRenderer>()?.FadeOut();
        return Move(level, 0, Depth, LeavingTime, Ease.InQuad);
    }

    private static IEnumerator Move(SceneLevelInfo level, float from, float to, float duration, Ease ease)
    {
        for (var time = 0f; time < duration && level != null; time += Time.unscaledDeltaTime)
        {
            // Unclamped so that OutBack can overshoot: an eased 1.1 gives y = 2.4 on arrival.
            level.transform.position = new Vector3(0, Mathf.LerpUnclamped(from, to, Easing.Evaluate(ease, time / duration)), 0);
            yield return null;
        }
        // The loop stops short of the full duration, so the exact end height is set here, unless
        // the level was destroyed meanwhile.
        if (level != null)
        {
            level.transform.position = new Vector3(0, to, 0);
        }
    }
}
