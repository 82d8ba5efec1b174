using System.Collections;
using Client.Data;
using Client.Player;
using Client.Presentation;

namespace Client.Match;

/// <summary>Nobody can hurt whoever has just come into the level, for some real seconds; a bubble shows it.</summary>
internal static class Protection
{
    private const float Duration = 5;

    /// <param name="clock">Its tasks measure the time.</param>
    public static void Give(ScriptBehaviour clock, PlayerRootScript who)
    {
        if (EffectsLoader.ins?.LoadBattle("Effects_defense", true, who.hip.transform) is { } bubble)
        {
            Remove(who);
            bubble.AddComponent<ProtectionBubble>();
            bubble.AddComponent<DestroyAfterTime>().time = Duration;
        }
        clock.StartCoroutine(Run(who));
    }

    /// <summary>Takes the bubble away, as when somebody dies in it.</summary>
    public static void Remove(PlayerRootScript who)
    {
        if (who.GetComponentInChildren<ProtectionBubble>(true) is { } bubble)
        {
            Object.DestroyImmediate(bubble.gameObject);
        }
    }

    private static IEnumerator Run(PlayerRootScript who)
    {
        who.info.CanTakeDamage = false;
        yield return new WaitForSecondsRealtime(Duration);
        // Of several protections the first that ends counts; a dead one waits for his next.
        if (who != null && !who.info.isNotAlive)
        {
            who.info.CanTakeDamage = true;
        }
    }

    private sealed class ProtectionBubble : ScriptBehaviour;
}
