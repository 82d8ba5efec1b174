/*
 * Sends share requests to the platform library and handles its answers. Share only starts a
 * request; the outcome arrives later through OnShareComplete, which reaches OnResponse only
 * between Register and UnRegister. OnResponse updates the recording's path in
 * RecordScreenButtJoint, the same path that ShareCurrentRecordViedo reads, and then informs the
 * scripts.
 */
using System.Text.Encodings.Web;
using System.Text.Json;
using Client.Core;

namespace Client.Sdk;

/// <summary>Shares the last recording, or content that a script describes.</summary>
public sealed class ShareButtJoint : WSingleton<ShareButtJoint>
{
    private const int DouYin = 7;
    private const int VideoShareType = 4;

    private static readonly JsonSerializerOptions s_readable = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    private bool _isRegistered;

    private static RecordScreenButtJoint Recordings => RecordScreenButtJoint.Instance;

    /// <summary>The name that older scripts use.</summary>
    public void _Register() => Register();

    public void Register()
    {
        // A second subscription would handle each response twice and fire the script event twice.
        if (!_isRegistered)
        {
            _isRegistered = true;
            TarskSDKEngine.OnShareComplete += OnResponse;
        }
    }

    public void UnRegister()
    {
        _isRegistered = false;
        TarskSDKEngine.OnShareComplete -= OnResponse;
    }

    public void Dispose() => UnRegister();

    public void Share(int platType, string shareParams, int type) => TarskSDKEngine.Instance.Share(platType, shareParams, type);

    public void ShareCurrentRecordViedo()
    {
        // Without a recording the request is still sent, with mediaUrl as null.
        string[]? mediaUrl = Recordings.HasRecordViedoData ? [Recordings.RecordVedioName!] : null;
        Share(DouYin, JsonSerializer.Serialize(new { title = "抖音标题", text = "抖音内容", extra = new { mediaUrl } }, s_readable), VideoShareType);
    }

    private static void OnResponse(int code, string json)
    {
        if (SdkJson.Read<ShareResponse>(json) is not { } response)
        {
            return;
        }
        // -1: the video was moved, and the message is its new path; 0: it was shared.
        if (code is -1 or 0)
        {
            // After a move, the next share thus uses the new path; after a successful share,
            // HasRecordViedoData turns false. Other codes leave the path alone, but scripts still
            // hear of them.
            Recordings.SetRecordVideoName(code == 0 ? null : response.msg);
        }
        Base.Events.fire2Lua("OnShareResult", code, response.type, response.msg);
    }

    private sealed record ShareResponse(int type, string? msg);
}
