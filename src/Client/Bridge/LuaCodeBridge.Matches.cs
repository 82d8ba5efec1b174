using Client.App;
using Client.Cameras;
using Client.Data;
using Client.Match;
using Client.Modes;
using Server;

namespace Client.Bridge;

// Starting and watching matches, and the intro video.
public sealed partial class LuaCodeBridge
{
    public static void ShowSplashFilm() => SplashFilm.ins?.ShowFilm();

    /// <summary>Sets the match that the scene "GameLobby" plays; level 0 means another one in each round.</summary>
    public static void PrepareSoloMatch(int entryMode, int level, int bots) =>
        MatchSetup.Next = new(level, Math.Clamp(bots, 1, RoomReservation.MaxSeats - 1))
        {
            Mode = GameModes.Find((BattleEntryMode)entryMode) ?? GameModes.LastStanding,
        };

    /// <summary>The game modes that the menu offers, in its order.</summary>
    public static GameMode[] GetModes() => [.. GameModes.Offered];

    /// <summary>The numbers of the levels in which a mode is played.</summary>
    public static int[] GetLevels(GameMode mode) => GameLevels.GetLevels(mode);

    public static SceneInfo[] GetLevelScenes() => GameLevels.GetLevelScenes();

    /// <summary>The current game mode.</summary>
    public static GameMode GetMode() => MatchSetup.CurrentMode;

    /// <summary>All players in the match, the best first; nil outside of matches.</summary>
    public static List<MatchStanding>? GetMatchStandings() => GameMgr.ins?.Standings;

    /// <summary>Who has won the match, and why; nil outside of matches.</summary>
    public static MatchOutcome? GetMatchOutcome() => GameMgr.ins is { } match ? MatchOutcome.Determine(match) : null;

    /// <summary>White for a player without a fighter.</summary>
    public static Color GetPlayerColor(string uuid) => GameMgr.ins?.Players.FindByUuid(uuid)?.info.myColor ?? Color.white;

    /// <summary>A player's total time in all rounds of a race, penalties included; empty for players who didn't take part.</summary>
    public static string GetRaceTime(string uuid) => ParkourGameMgr.ins?.GetTotalTime(uuid) is { } time ? UIParkourMode.ConvertFloatToTime(time) : "";

    // Spectating in wide levels.

    public static void _BtnChangeCameraFollowPlayer() => SpectatorView.ins?.BtnChangeCameraFollowPlayer();

    // Races alone against the clock.

    /// <summary>The story mode: races with a time limit, in which scripts revive the player. 1 turns it on, 0 off.</summary>
    public static void SetBattleMode(int mode) => ParkourGameMgr.IsStoryMode = mode == 1;

    /// <summary>Chooses one of the game's own levels for the scene "GameOfflineMode".</summary>
    public static void OfflineModeChooseLevel(int level) => GameOfflineMode.ChooseLevel(level);

    public static void ParkourRevivePlayerStoryMode() => ParkourGameMgr.ins?.RevivePlayerForce();

    /// <summary>Sets the time limit, in seconds.</summary>
    public static void SetOfflineEndTime(int time) => ParkourGameMgr.OfflineModeEndTime = time;

    /// <param name="index">Of the star, from 1 on.</param>
    public static void SetOfflineStarFillamount(int index, float fraction) => UIOfflineModeBattle.ins?.SetImgupsFillamount(index, fraction);
}
