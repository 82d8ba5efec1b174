using System.Collections;
using Client.Data;
using Client.Sdk;

namespace Client.Modes;

/// <summary>
/// Checks whether the computer is fast enough to record the screen during the game. One slow moment proves nothing, so the check is repeated until it succeeds.
/// </summary>
public sealed class FrameRateCheck(SceneGameLogin hub)
{
    /// <summary>Seconds until the hub has settled.</summary>
    private const float SettlingSeconds = 3;

    private const float Duration = 2;
    private const int TestRate = 60;

    private (int Rate, int VSync)? _before;
    private bool _hasReported;

    public void Start()
    {
        if (DevConfig.IsEnableRecordShare && !RecordScreenButtJoint.Instance.IsAverageFPSPass)
        {
            hub.StartCoroutine(CheckFPSAverage());
        }
    }

    /// <summary>Called when the hub closes: notifies the scripts if that hasn't happened yet.</summary>
    public void End()
    {
        Restore();
        if (!_hasReported)
        {
            Report();
        }
    }

    private static void Report() => Base.Events.fire2Lua("CheckSupport");

    private IEnumerator CheckFPSAverage()
    {
        while (!RecordScreenButtJoint.Instance.IsAverageFPSPass)
        {
            yield return new WaitForSeconds(SettlingSeconds);
            _before = (Application.targetFrameRate, QualitySettings.vSyncCount);
            (Application.targetFrameRate, QualitySettings.vSyncCount) = (TestRate, 1);
            var (frames, time) = (0, 0f);
            while (time < Duration)
            {
                yield return new WaitForEndOfFrame();
                if (Application.isFocused)
                {
                    // Only frames in the foreground count: in the background most aren't drawn.
                    frames++;
                    time += Time.unscaledDeltaTime;
                }
            }
            RecordScreenButtJoint.Instance.IsAverageFPSPass = frames / time > GetMinRate(Screen.currentResolution.refreshRate);
            if (!_hasReported || RecordScreenButtJoint.Instance.IsAverageFPSPass)
            {
                _hasReported = true;
                Report();
            }
            yield return new WaitForSeconds(1);
            Restore();
        }
    }

    /// <summary>The frame rate that is needed: less on screens with a refresh rate below 60. 0 stands for an unknown refresh rate.</summary>
    internal static float GetMinRate(int refreshRate) =>
        DevConfig.MinFpsForLowQuality * (refreshRate is > 0 and < TestRate ? refreshRate / (float)TestRate : 1);

    /// <summary>Restores the frame rate, but not on the training ground, which has its own.</summary>
    private void Restore()
    {
        if (_before is { } before && !hub.isOnTrainScene)
        {
            (Application.targetFrameRate, QualitySettings.vSyncCount) = before;
            _before = null;
        }
    }
}
