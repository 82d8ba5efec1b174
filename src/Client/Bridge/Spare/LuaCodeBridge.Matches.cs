/*
 * Passes script calls on to the spectator camera, the offline mode and the parkour manager, and
 * keeps no state of its own. Calls that go through an `ins` do nothing while that object is
 * missing, and the script isn't told.
 */
using Client.Cameras;
using Client.Modes;

namespace Client.Bridge;

// Going into matches, and what the program shows before the first.
public sealed partial class LuaCodeBridge
{
    [Spare] public static void _StopAutomaticChangeCameraAndStillFollow() => SpectatorView.ins?.StopAutomaticChangeCameraAndStillFollow();

    /// <summary>
    /// Called on the type, not on an instance, so unlike the reload below it isn't skipped when
    /// `GameOfflineMode.ins` is null.
    /// </summary>
    [Spare] public static void OfflineModeGoOfflineMapPreview(string? mapid) => GameOfflineMode.GoOfflineMapPreview(mapid);

    /// <summary>Whether statistics record how far newcomers come in their lesson.</summary>
    [Spare] public static void SetNeedReportGuideEvent(bool needReport) => GuideMgr.needReportGuideEvent = needReport;

    [Spare] public static bool CheckNeedReportGuideEvent() => GuideMgr.needReportGuideEvent;

    [Spare] public static void GameOfflineModeReloadMapAndRevivePlayer() => GameOfflineMode.ins?.GameOfflineModeReloadMapAndRevivePlayer();

    [Spare] public static void DecreaseOfflineModeTime(int time) => ParkourGameMgr.ins?.DecreaseOfflineModeTime(time);

    /// <summary>
    /// Also 0 when there is no parkour manager, so 0 alone doesn't prove that a match has used no
    /// time.
    /// </summary>
    [Spare] public static float GetOfflineTime() => ParkourGameMgr.ins?.OfflineTime ?? 0;

    [Spare] public static void ParkourBackToLastOfflineTime() => ParkourGameMgr.ins?.BackToLastOfflineTime();

    [Spare] public static void ParkourOfflineModeEnableTimeCount(int mode, int way) => ParkourGameMgr.ins?.SetOfflineEnableTimeCount(mode, way);
}
