using Client.Player;

namespace Client.Ai;

/// <summary>The enemy that a bot is after, and the object that it wants to reach first, if any.</summary>
public readonly record struct TargetData(PlayerRootScript? player, Transform? obj = null)
{
    /// <summary>Where the bot wants to go.</summary>
    public Vector3? Position => obj != null ? obj.position : player != null ? player.hipRig.position : null;
}
