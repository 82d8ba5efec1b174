using Client.Player;

namespace Client.Match;

/// <summary>The bots, which control all fighters without a player, and speak for them.</summary>
public interface IBots
{
    /// <summary>Null in a program without bots.</summary>
    static IBots? Live { get; set; }

    /// <summary>A fighter who has a bot already keeps it.</summary>
    void PlayFor(PlayerRootScript fighter);

    /// <summary>Called when the player is back.</summary>
    void LeaveAlone(PlayerRootScript fighter);

    void SomebodyWasKilled(PlayerRootScript victim, PlayerRootScript killer);

    /// <summary>The winner is null if nobody has won.</summary>
    void LevelIsWon(PlayerRootScript? winner);
}
