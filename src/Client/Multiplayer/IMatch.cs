using Client.MapObjects;
using Client.Player;

namespace Client.Multiplayer;

/// <summary>The match as fighters, weapons and the objects of levels see it: what they ask of it, and what they report to it.</summary>
public interface IMatch
{
    /// <summary>The match of this machine; null outside of one.</summary>
    static IMatch? Live { get; set; }

    /// <summary>The level hasn't started yet. Always false outside of a match.</summary>
    static bool IsWaiting => Live is { GameHasStartForMap: false };

    /// <summary>The match has ended: nothing new begins any more. Always false outside of a match.</summary>
    static bool IsOver => Live is { has_run_game_round_over: true };

    bool GameHasStartForMap { get; }

    bool has_run_game_round_over { get; }

    /// <summary>The players gather in the lobby; no level has been loaded yet.</summary>
    bool IsInRoomLobby { get; }

    /// <summary>In a race, runners decide for themselves whether they have fallen.</summary>
    bool IsRace { get; }

    /// <summary>All human players are out of this level, and wait for the bots to end it.</summary>
    bool AreOnlyBotsLeft { get; }

    List<PlayerRootScript> characterAllList { get; }

    /// <summary>Those who are still alive in this level.</summary>
    List<PlayerRootScript> characterWhoIsNotDeath { get; }

    /// <summary>The player who fights all others, in levels that have one.</summary>
    PlayerRootScript? BossController { get; }

    EdgeBoxGaming edgebox_gaming { get; }

    void OnFighterDied(PlayerRootScript fighter);
}
