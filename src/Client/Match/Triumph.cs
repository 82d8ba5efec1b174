using Client.Cameras;
using Client.Data;
using Client.Player;
using Client.Presentation;

namespace Client.Match;

/// <summary>The moment that a winner is remembered by: a crown falls onto the head, and the view comes nearer.</summary>
internal static class Triumph
{
    public static void Show(PlayerRootScript winner, float seconds = FinalMoment.Duration)
    {
        if (EffectsLoader.ins?.LoadBattle("Effects_king") is { } crown)
        {
            crown.GetComponent<FollowHead>()!.target = winner.GetComponentInChildren<TagPlayerHead>(true)!.transform;
        }
        CloseUp.ins?.Show(winner, seconds);
    }
}
