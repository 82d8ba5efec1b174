using Client.Player;

namespace Client.Ai;

/// <summary>The enemy that a bot chases, and the object that the bot has to reach first, such as a weapon.</summary>
public readonly record struct TargetData(PlayerRootScript? player, Transform? obj = null)
{
    /// <summary>The position to which the bot runs.</summary>
    public Vector3? Position => obj != null ? obj.position : player != null ? player.hipRig.position : null;
}
