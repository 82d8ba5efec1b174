using System.Collections;
using Client.Data;
using Client.Sdk;

namespace Client.Net;

/// <summary>Asks the device's own service for updates, if a script has chosen it (<see cref="Patcher.useLebian"/>). There is none on desktops.</summary>
internal static class OtherUpdateService
{
    private const int MaxFrames = 600;
    private const int NoUpdateCode = 2;

    /// <summary>The scripts evaluate the service's response; the game only needs to know whether it may continue.</summary>
    public static IEnumerator Check(Patcher patcher)
    {
        WPermissionUtils.CallLebianCheckVersion();
        for (var frames = 0; WPermissionUtils.LebianResult == 0 && frames < MaxFrames; frames++)
        {
            yield return new WaitForEndOfFrame();
        }
        var code = WPermissionUtils.LebianResult;
        var result = code switch
        {
            NoUpdateCode => CheckResult.DoNot,
            3 or 4 => CheckResult.NeedHotUpdate,
            _ => CheckResult.Unknown,
        };
        StaticData.ClientVersionHotUpdateStatus = result;
        patcher.IsChecking = false;
        GatewayServer.ins?.OnCheckVersionResult(result);
        if (code == NoUpdateCode)
        {
            Patcher.FireEvent("PATCHER_CHECK_VERSION_RESULT", (int)CheckResult.DoNot, patcher.Newest);
        }
        else
        {
            Patcher.FireEvent("PATCHER_CHECK_VERSION_RESULT", (int)CheckResult.DoNot, patcher.Newest, code);
        }
    }
}
