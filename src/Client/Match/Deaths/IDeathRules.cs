using Client.Player;

namespace Client.Match;

/// <summary>What a death means: the match or the tutorial decides it.</summary>
public interface IDeathRules
{
    /// <summary>Null where fighting is only for fun.</summary>
    static IDeathRules? Live { get; set; }

    void SomeoneDied(PlayerRootScript fighter);
}
