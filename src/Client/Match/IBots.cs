using Client.Player;

namespace Client.Match;

/// <summary>Those who play the fighters that no player has, and speak for them.</summary>
public interface IBots
{
    /// <summary>Null in a program without bots.</summary>
    static IBots? Live { get; set; }

    /// <summary>A fighter who has a bot already keeps it.</summary>
    void PlayFor(PlayerRootScript fighter);

    /// <summary>The player is back.</summary>
    void LeaveAlone(PlayerRootScript fighter);

    void SomebodyWasKilled(PlayerRootScript victim, PlayerRootScript killer);

    /// <summary>Nobody may have won.</summary>
    void LevelIsWon(PlayerRootScript? winner);
}
