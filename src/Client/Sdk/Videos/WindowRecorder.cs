/*
 * Answers the recording functions that RecordScreenButtJoint calls by name. AddTo enters them in
 * the platform's table, and they work on a single object that GetOrCreate makes on first use.
 * StartRecording creates a recorder, whose frames the coroutine Run captures until its ended task
 * completes. That completion, not the call to End, triggers the response with the video's path.
 */
using System.Collections;
using System.Text.Json;

namespace Client.Sdk;

/// <summary>The part of the platform library that records the game's window. The videos are saved in the player's folder.</summary>
internal sealed class WindowRecorder : ScriptBehaviour
{
    /// <summary>A response code.</summary>
    private const int DiskFull = 1;

    private static WindowRecorder? s_ins;

    private VideoRecorder? _recorder;

    private static string Folder => Path.Combine(Application.persistentDataPath, "Videos");

    public static void AddTo(DesktopPlatform platform)
    {
        // Older versions left picture and sound in separate files there if the game ended too early.
        LegacyRecordingMerger.MergeAll(Path.Combine(Application.persistentDataPath, "Films"));
        platform.Functions["isSupportRecord"] = static _ => VideoRecorder.isSupported;
        // A paused recording counts as well, since its ended task is still open.
        platform.Functions["isRecording"] = static _ => GetOrCreate()._recorder is { ended.IsCompleted: false };
        platform.Functions["ScreenRecordBegin"] = _ => GetOrCreate().StartRecording(platform);
        platform.Functions["ScreenRecordPause"] = static _ => GetOrCreate().SetPaused(true);
        platform.Functions["ScreenRecordResume"] = static _ => GetOrCreate().SetPaused(false);
        platform.Functions["ScreenRecordStop"] = static _ => GetOrCreate().End();
    }

    protected override void OnDestroy() => _recorder?.End();

    private static WindowRecorder GetOrCreate()
    {
        if (s_ins == null)
        {
            s_ins = new GameObject(nameof(WindowRecorder)).AddComponent<WindowRecorder>();
            // Keeps the object, and with it the coroutine that captures frames, alive when the
            // scene changes.
            DontDestroyOnLoad(s_ins.gameObject);
        }
        return s_ins;
    }

    /// <summary>
    /// The action tells RecordScreenButtJoint what to do: 0 makes it store actionDesc as the last
    /// video's path, -1 makes it report a canceled recording. The code is separate and only tells a
    /// full disk from the rest.
    /// </summary>
    private static void SendResponse(DesktopPlatform platform, RecordingResult result, string path) =>
        platform.SendResponse(SdkResponse.CallFunction, result.IsDiskFull ? DiskFull : 0,
        JsonSerializer.Serialize(new { type = RecordScreenButtJoint.ResponseType, msg = new { action = result.HasVideo ? 0 : -1, actionDesc = path } }));

    private bool StartRecording(DesktopPlatform platform)
    {
        _recorder?.End();
        // Dots separate the time's parts because Windows allows no colons in file names.
        var path = Path.Combine(Folder, $"{DateTime.Now:yyyy-MM-dd HH.mm.ss}.mp4");
        _recorder = VideoRecorder.Start(path);
        if (_recorder is null)
        {
            SendResponse(platform, default, path);
            return false;
        }
        // The path is captured here, so a recording that ends because the next one starts still
        // reports its own file. A failed or canceled task is reported with a default result.
        _recorder.ended.ContinueWith(done => SendResponse(platform, done.IsCompletedSuccessfully ? done.Result : default, path));
        StartCoroutine(Run(_recorder));
        return true;
    }

    private bool SetPaused(bool isPaused)
    {
        if (_recorder is not null)
        {
            _recorder.isPaused = isPaused;
        }
        return _recorder is not null;
    }

    private bool End()
    {
        _recorder?.End();
        // The recorder isn't cleared at the end, so this is also true for a recording that has
        // already ended.
        return _recorder is not null;
    }

    /// <summary>
    /// Takes the recorder as a parameter instead of reading the field, which may already hold the
    /// next one.
    /// </summary>
    private static IEnumerator Run(VideoRecorder recorder)
    {
        while (!recorder.ended.IsCompleted)
        {
            // Only at the end of the frame is the picture completely drawn.
            yield return new WaitForEndOfFrame();
            recorder.Capture();
        }
        recorder.End();
    }
}
