using Client.Presentation;

namespace Client.MapObjects;

/// <summary>What a level asks of the match that it is played in.</summary>
public interface ILevelHost
{
    /// <summary>The match of this machine; null outside of one.</summary>
    static ILevelHost? Live { get; set; }

    /// <summary>The level waits for its start. Outside of a match none does.</summary>
    static bool IsWaiting => Live is { GameHasStartForMap: false };

    /// <summary>The match has ended: nothing new begins any more. Outside of a match that never happens.</summary>
    static bool IsOver => Live is { has_run_game_round_over: true };

    bool GameHasStartForMap { get; }

    bool has_run_game_round_over { get; }

    EdgeBoxGaming edgebox_gaming { get; }

    /// <summary>The background of the level that is played now.</summary>
    SceneLevelBackwardsRenderer? backGround { set; }

    /// <summary>It is known now what kind of map the level is: choose the cameras for it.</summary>
    void MapSerialized();

    /// <summary>The edges have moved: cameras look at them again.</summary>
    void ResetCameraEdge();
}
