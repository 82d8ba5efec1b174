using Client.App;
using Client.Cameras;
using Client.Data;
using Client.Match;
using Client.Modes;
using Server;

namespace Client.Bridge;

// Going into matches, and what the program shows before the first.
public sealed partial class LuaCodeBridge
{
    public static void ShowSplashFilm() => SplashFilm.ins?.ShowFilm();

    /// <summary>Sets what the scene "GameLobby" plays; level 0 is another one each time.</summary>
    public static void PrepareSoloMatch(int entryMode, int level, int bots) =>
        MatchSetup.Next = new(
            level, Math.Clamp(bots, 1, RoomReservation.MaxSeats - 1)) { Mode = GameModes.Find((BattleEntryMode)entryMode) ?? GameModes.LastStanding };

    /// <summary>The game modes that the menu offers, in its order.</summary>
    public static GameMode[] GetModes() => [.. GameModes.Offered];

    /// <summary>The numbers of the levels in which a mode is played.</summary>
    public static int[] GetLevels(GameMode mode) => GameLevels.GetLevels(mode);

    public static SceneInfo[] GetLevelScenes() => GameLevels.Scenes();

    /// <summary>The current game mode.</summary>
    public static GameMode GetMode() => MatchSetup.CurrentMode;

    /// <summary>Everybody in the match against bots, the best first; nil when there is none.</summary>
    public static List<Standing>? GetMatchStandings() => GameMgr.ins?.Standings;

    /// <summary>Who has won the match, and by what; nil when there is none.</summary>
    public static Verdict? GetVerdict() => GameMgr.ins is { } match ? Verdict.Determine(match) : null;

    /// <summary>White for somebody who is gone.</summary>
    public static Color GetPlayerColor(string uuid) => GameMgr.ins?.Players.FindByUuid(uuid)?.info.myColor ?? Color.white;

    /// <summary>A player's time in all rounds of a race together, fines included; empty for players who weren't there.</summary>
    public static string GetRaceTime(string uuid) => ParkourGameMgr.ins?.GetTotalTime(uuid) is { } time ? UIParkourMode.ConvertFloatToTime(time) : "";

    // Which player one watches after one's own death.

    public static void _BtnChangeCameraFollowPlayer() => SpectatorView.ins?.BtnChangeCameraFollowPlayer();

    // Maps of other players, played alone; races have a clock then.

    /// <summary>1 makes a story of the races against the clock, 0 ends it.</summary>
    public static void SetBattleMode(int mode) => ParkourGameMgr.IsStoryMode = mode == 1;

    /// <summary>One of the game's own levels, for the scene "GameOfflineMode".</summary>
    public static void OfflineModeChooseLevel(int level) => GameOfflineMode.ChooseLevel(level);

    public static void ParkourRevivePlayerStoryMode() => ParkourGameMgr.ins?.RevivePlayerForce();

    public static void SetOfflineEndTime(int time) => ParkourGameMgr.OfflineModeEndTime = time;

    /// <param name="index">Of the star, from 1 on.</param>
    public static void SetOfflineStarFillamount(int index, float precent) => UIOfflineModeBattle.ins?.SetImgupsFillamount(index, precent);
}
