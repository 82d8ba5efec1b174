using Client.MapObjects;
using Client.Player;

namespace Client.Multiplayer;

/// <summary>The match, as an interface for fighters, weapons and the objects of levels.</summary>
public interface IMatch
{
    /// <summary>The current match; null outside of one.</summary>
    static IMatch? Live { get; set; }

    /// <summary>Whether no level of the match is running. Always false outside of a match.</summary>
    static bool IsWaitingForLevel => Live is { GameHasStartForMap: false };

    /// <summary>Whether the match has ended, so that nothing new starts. Always false outside of a match.</summary>
    static bool IsOver => Live is { has_run_game_round_over: true };

    /// <summary>Whether the level is running.</summary>
    bool GameHasStartForMap { get; }

    /// <summary>Whether the match is over.</summary>
    bool has_run_game_round_over { get; }

    /// <summary>Whether the players are gathering in the lobby, before the first level is loaded.</summary>
    bool IsInRoomLobby { get; }

    /// <summary>Whether it is a race, in which each client reports the falls of its own runner.</summary>
    bool IsRace { get; }

    /// <summary>Whether all human players are out of this level, and wait for the bots to end it.</summary>
    bool AreOnlyBotsLeft { get; }

    List<PlayerRootScript> characterAllList { get; }

    /// <summary>The fighters who are still alive in this level.</summary>
    List<PlayerRootScript> characterWhoIsNotDeath { get; }

    /// <summary>The player who fights all others, in levels that have one.</summary>
    PlayerRootScript? BossController { get; }

    /// <summary>The edges of the playing field.</summary>
    EdgeBoxGaming edgebox_gaming { get; }

    void OnFighterDied(PlayerRootScript fighter);
}
