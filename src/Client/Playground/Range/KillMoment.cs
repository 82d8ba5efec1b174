/*
 * Sets the game's time scale to a quarter when a death is reported, and back to 1 after 0.45
 * seconds, in a coroutine on the dead fighter.
 */
using System.Collections;
using Client.Match;
using Client.Player;

namespace Client.Playground;

/// <summary>A kill is worth a moment of slow motion.</summary>
internal sealed class KillMoment : IDeathRules
{
    private const float Slow = 0.25f;
    private const float Seconds = 0.45f;

    public void SomeoneDied(PlayerRootScript who) => who.StartCoroutine(SlowDown());

    private static IEnumerator SlowDown()
    {
        Time.timeScale = Slow;
        // Waits in real time: a scaled wait would last 0.45 / 0.25 = 1.8 seconds.
        yield return new WaitForSecondsRealtime(Seconds);
        Time.timeScale = 1;
    }
}
