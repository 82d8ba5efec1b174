using Client.Cameras;
using Client.Modes;

namespace Client.Bridge;

// Spectating, races against the clock, and reports of progress in the tutorial.
public static partial class LuaCodeBridgeExtras
{
    public static void _StopAutomaticChangeCameraAndStillFollow() => SpectatorView.ins?.StopAutomaticChangeCameraAndStillFollow();

    public static void OfflineModeGoOfflineMapPreview(string? mapid) => GameOfflineMode.GoOfflineMapPreview(mapid);

    /// <summary>Whether progress in the tutorial is reported to the statistics.</summary>
    public static void SetNeedReportGuideEvent(bool needReport) => GuideMgr.needReportGuideEvent = needReport;

    public static bool CheckNeedReportGuideEvent() => GuideMgr.needReportGuideEvent;

    public static void GameOfflineModeReloadMapAndRevivePlayer() => GameOfflineMode.ins?.GameOfflineModeReloadMapAndRevivePlayer();

    /// <summary>Takes some seconds off the time that the runner has needed.</summary>
    public static void DecreaseOfflineModeTime(int time) => ParkourGameMgr.ins?.DecreaseOfflineModeTime(time);

    public static float GetOfflineTime() => ParkourGameMgr.ins?.OfflineTime ?? 0;

    /// <summary>Sets the clock of a race back to its time at the last checkpoint.</summary>
    public static void ParkourBackToLastOfflineTime() => ParkourGameMgr.ins?.BackToLastOfflineTime();

    public static void ParkourOfflineModeEnableTimeCount(int isCounting, int affectsGame) =>
        ParkourGameMgr.ins?.SetOfflineEnableTimeCount(isCounting, affectsGame);
}
