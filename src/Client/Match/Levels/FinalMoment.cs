using System.Collections;
using Client.Core;

namespace Client.Match;

/// <summary>Shows the decisive moment of a level in slow motion.</summary>
internal static class FinalMoment
{
    /// <summary>Real seconds.</summary>
    public const float Duration = 1.5f;

    private const float Speed = 0.3f;

    public static void Show(GameMgr match)
    {
        GameSpeed.Hold(match, Speed);
        match.StartCoroutine(End(match));
    }

    private static IEnumerator End(GameMgr match)
    {
        yield return new WaitForSecondsRealtime(Duration);
        GameSpeed.Release(match);
    }
}
