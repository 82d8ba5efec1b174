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
    public static void Give(ScriptBehaviour clock, PlayerRootScript fighter)
    {
        if (EffectsLoader.ins?.LoadBattle("Effects_defense", true, fighter.hip.transform) is { } bubble)
        {
            Remove(fighter);
            bubble.AddComponent<ProtectionBubble>();
            bubble.AddComponent<DestroyAfterTime>().time = Duration;
        }
        clock.StartCoroutine(Run(fighter));
    }

    /// <summary>Takes the bubble away, as when somebody dies in it.</summary>
    public static void Remove(PlayerRootScript fighter)
    {
        if (fighter.GetComponentInChildren<ProtectionBubble>(true) is { } bubble)
        {
            Object.DestroyImmediate(bubble.gameObject);
        }
    }

    private static IEnumerator Run(PlayerRootScript fighter)
    {
        fighter.info.CanTakeDamage = false;
        yield return new WaitForSecondsRealtime(Duration);
        // Of several protections the first that ends counts; the dead wait for their next.
        if (fighter != null && !fighter.info.isNotAlive)
        {
            fighter.info.CanTakeDamage = true;
        }
    }

    /// <summary>It hangs on the hip, but doesn't tumble about with it.</summary>
    private sealed class ProtectionBubble : ScriptBehaviour
    {
        protected override void LateUpdate() => transform.rotation = Quaternion.identity;
    }
}
