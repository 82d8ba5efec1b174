using Client.Maps;

namespace Client.Match;

/// <summary>What kind of maps the next or present match is about.</summary>
public static class GameSelector
{
    public static MapGameMode map_game_mode { get; set; }
}
