using Client.Player;

namespace Client.Match;

/// <summary>The bots, which control all fighters without a player, and comment on the match with emotes.</summary>
public interface IBots
{
    /// <summary>Set at startup; null in tools and tests that need no bots.</summary>
    static IBots? Live { get; set; }

    /// <summary>Does nothing if the fighter is already controlled by a bot.</summary>
    void TakeControl(PlayerRootScript fighter);

    /// <summary>Called when the player has returned.</summary>
    void ReleaseControl(PlayerRootScript fighter);

    void OnKill(PlayerRootScript victim, PlayerRootScript killer);

    /// <summary>The winner is null if nobody has won.</summary>
    void OnLevelEnded(PlayerRootScript? winner);
}
