/*
 * Waits in real time, then sets the hip frame by frame along an eased line with an arc, stopping
 * if the character is destroyed.
 */
using System.Collections;
using Client.Player;

namespace Client.Match;

/// <summary>Carries a character through the air to his place in the next level.</summary>
internal static class StartFlight
{
    private const float Wait = 0.4f;
    private const float Duration = 1;
    private const float ArcHeight = 1.5f;

    public static IEnumerator To(Vector3 place, PlayerRootScript who)
    {
        yield return new WaitForSecondsRealtime(Wait);
        if (who == null)
        {
            yield break;
        }
        var start = who.hipRig.position;
        for (var time = 0f; time < Duration && who != null; time += Time.deltaTime)
        {
            var part = Mathf.SmoothStep(0, 1, time / Duration);
            // The arc term is 0 at both ends and peaks at part 0.5: 1.5 * 4 * 0.25 = 1.5.
            who.PutHipAt(Vector3.Lerp(start, place, part) + new Vector3(0, ArcHeight * 4 * part * (1 - part), 0));
            yield return null;
        }
        if (who != null)
        {
            // The loop ends before part reaches 1.
            who.PutHipAt(place);
        }
    }
}
