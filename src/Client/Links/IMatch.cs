using Client.MapObjects;
using Client.Player;

namespace Client.Links;

/// <summary>All that fighters, weapons and the things of levels ask of the match that they are in, and what they tell it.</summary>
public interface IMatch
{
    /// <summary>The match of this machine; null outside of one.</summary>
    static IMatch? Live { get; set; }

    /// <summary>The level waits for its start. Outside of a match none does.</summary>
    static bool IsWaiting => Live is { GameHasStartForMap: false };

    /// <summary>The match has ended: nothing new begins any more. Outside of a match that never happens.</summary>
    static bool IsOver => Live is { has_run_game_round_over: true };

    bool GameHasStartForMap { get; }

    bool has_run_game_round_over { get; }

    /// <summary>The players gather in a room; no level has come yet.</summary>
    bool IsGathering { get; }

    /// <summary>Runners decide for themselves whether they have fallen.</summary>
    bool IsRace { get; }

    /// <summary>Everybody who plays is out for this level, and waits for the bots to end it.</summary>
    bool IsLeftToBots { get; }

    List<PlayerRootScript> characterAllList { get; }

    /// <summary>Those who are still alive in this level.</summary>
    List<PlayerRootScript> characterWhoIsNotDeath { get; }

    /// <summary>The player who fights all others, in levels that have one.</summary>
    PlayerRootScript? BossController { get; }

    EdgeBoxGaming edgebox_gaming { get; }

    void SomeoneDied(PlayerRootScript fighter);
}
