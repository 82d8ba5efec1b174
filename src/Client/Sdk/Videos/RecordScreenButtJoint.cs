using System.Globalization;
using Client.Core;

namespace Client.Sdk;

/// <summary>A response of the platform library to <see cref="TarskSDK.CallFunction"/>.</summary>
internal sealed record FunctionResponse(string? type, FunctionResponse.Msg? msg)
{
    public sealed record Msg(int action, string? actionDesc);
}

/// <summary>Screen recording, for scripts and the record button. The platform library does the work.</summary>
public sealed class RecordScreenButtJoint : WSingleton<RecordScreenButtJoint>
{
    internal const string ResponseType = "TarskRecordScreen";
    private const long MinMemoryBytes = 5000L * 1024 * 1024;

    private bool _isAuto;
    private bool _isRegistered;
    private RecordStatus _status;
    private bool? _isFastEnough;

    private enum RecordStatus
    {
        None,
        Recording,
        Pause,
        Complete,
    }

    /// <summary>The last recording's path; null if there is none, or if it was shared.</summary>
    public string? RecordVedioName { get; private set; }

    public bool HasRecordViedoData => !string.IsNullOrEmpty(RecordVedioName);

    /// <summary>Called for each response about a recording.</summary>
    public Action? OnRecordResult { get; set; }

    /// <summary>Called when a recording has produced no video.</summary>
    public Action? OnCancelRecordOption { get; set; }

    /// <summary>Whether the hub has measured the frame rate.</summary>
    public bool IsAverageFPSCheck
    {
        get => _isFastEnough is not null;
        set => _isFastEnough = value ? _isFastEnough ?? false : null;
    }

    public bool IsAverageFPSPass
    {
        get => _isFastEnough ?? false;
        set => _isFastEnough = value;
    }

    public bool IsSDKSupportRecordScreen => Call("isSupportRecord");

    public bool IsGameSupportRecordScreen => _isFastEnough ?? GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >= MinMemoryBytes;

    public bool IsSupportFull => IsSDKSupportRecordScreen && IsGameSupportRecordScreen;

    /// <summary>A recording has begun and not ended, though it may be paused.</summary>
    public bool IsRecording => _status is RecordStatus.Recording or RecordStatus.Pause && Call("isRecording");

    public bool IsPaused => _status == RecordStatus.Pause;

    /// <summary>The name that older scripts use.</summary>
    public void _Register() => Register();

    public void Register()
    {
        if (!_isRegistered)
        {
            _isRegistered = true;
            TarskSDKEngine.OnCallFunctionComplete += OnResponse;
        }
    }

    public void UnRegister()
    {
        _isRegistered = false;
        TarskSDKEngine.OnCallFunctionComplete -= OnResponse;
    }

    public void Dispose() => UnRegister();

    public bool ScreenRecordBegin()
    {
        _isAuto = false;
        if (!IsSupportFull)
        {
            Base.Events.fire2Lua("UnSupportRecort");
            return false;
        }
        SetStatus(RecordStatus.Recording, "ScreenRecordBegin");
        return true;
    }

    public void ScreenRecordPause()
    {
        if (IsSupportFull)
        {
            SetStatus(RecordStatus.Pause, "ScreenRecordPause");
        }
    }

    public void ScreenRecordResume()
    {
        if (IsSupportFull)
        {
            SetStatus(RecordStatus.Recording, "ScreenRecordResume");
        }
    }

    public void ScreenRecordStop()
    {
        if (_status is RecordStatus.Recording or RecordStatus.Pause)
        {
            SetStatus(RecordStatus.Complete, "ScreenRecordStop");
        }
    }

    /// <summary>For platform libraries that can record automatically; the one here can't.</summary>
    public void AIScreenRecord(int type, int showType)
    {
        _isAuto = true;
        Call("AIScreenRecord", ("type", Text(type)), ("isShow", Text(showType)));
    }

    /// <summary>For platform libraries that can edit videos automatically; the one here can't.</summary>
    public void AIEditorVideo(string video, int showType, int auto_share) =>
        Call("AIEditorVideo", ("video", video), ("isShow", Text(showType)), ("auto_share", Text(auto_share)));

    public void ClearRecordVideoName() => RecordVedioName = null;

    internal void SetRecordVideoName(string? name) => RecordVedioName = name;

    private static string Text(int value) => value.ToString(CultureInfo.InvariantCulture);

    private static bool Call(string function, params (string Key, string Value)[] args) =>
        TarskSDKEngine.Instance.CallFunction(function, args.Select(static arg => KeyValuePair.Create(arg.Key, arg.Value)));

    private void SetStatus(RecordStatus status, string function)
    {
        _status = status;
        Call(function);
    }

    private void OnResponse(int code, string json)
    {
        if (SdkJson.Read<FunctionResponse>(json) is not { type: ResponseType, msg: { } msg })
        {
            return;
        }
        OnRecordResult?.Invoke();
        if (!_isAuto && msg.action == -1)
        {
            OnCancelRecordOption?.Invoke();
        }
        else if (!_isAuto && msg.action == 0)
        {
            RecordVedioName = msg.actionDesc;
        }
        Base.Events.fire2Lua("OnRecordScreenResult", code, msg.action, msg.actionDesc);
    }
}
