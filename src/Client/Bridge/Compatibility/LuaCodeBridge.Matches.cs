using Client.Cameras;
using Client.Modes;

namespace Client.Bridge;

// Spectating, races against the clock, and reports of progress in the tutorial.
public sealed partial class LuaCodeBridge
{
    [CompatibilityOnly] public static void _StopAutomaticChangeCameraAndStillFollow() => SpectatorView.ins?.StopAutomaticChangeCameraAndStillFollow();

    [CompatibilityOnly] public static void OfflineModeGoOfflineMapPreview(string? mapid) => GameOfflineMode.GoOfflineMapPreview(mapid);

    /// <summary>Whether progress in the tutorial is reported to the statistics.</summary>
    [CompatibilityOnly] public static void SetNeedReportGuideEvent(bool needReport) => GuideMgr.needReportGuideEvent = needReport;

    [CompatibilityOnly] public static bool CheckNeedReportGuideEvent() => GuideMgr.needReportGuideEvent;

    [CompatibilityOnly] public static void GameOfflineModeReloadMapAndRevivePlayer() => GameOfflineMode.ins?.GameOfflineModeReloadMapAndRevivePlayer();

    /// <summary>Takes some seconds off the time that the runner has needed.</summary>
    [CompatibilityOnly] public static void DecreaseOfflineModeTime(int time) => ParkourGameMgr.ins?.DecreaseOfflineModeTime(time);

    [CompatibilityOnly] public static float GetOfflineTime() => ParkourGameMgr.ins?.OfflineTime ?? 0;

    /// <summary>Sets the clock of a race back to its time at the last checkpoint.</summary>
    [CompatibilityOnly] public static void ParkourBackToLastOfflineTime() => ParkourGameMgr.ins?.BackToLastOfflineTime();

    [CompatibilityOnly] public static void ParkourOfflineModeEnableTimeCount(int isCounting, int affectsGame) =>
        ParkourGameMgr.ins?.SetOfflineEnableTimeCount(isCounting, affectsGame);
}
