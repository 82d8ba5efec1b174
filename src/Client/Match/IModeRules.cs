using Client.Player;

namespace Client.Match;

/// <summary>
/// What one way to play decides by itself. Its manager puts itself in <see cref="GameMgr.Rules"/>; without one the last who stands wins a level.
/// </summary>
public interface IModeRules
{
    /// <summary>Somebody has died in a room, and the kill is counted.</summary>
    /// <param name="hasLeft">He has left the match and doesn't come back.</param>
    void AfterDeath(PlayerRootScript victim, bool hasLeft);

    /// <summary>Somebody leaves for good, alive or dead; his character is still there.</summary>
    void SomeoneLeaves(PlayerRootScript who)
    {
    }
}
