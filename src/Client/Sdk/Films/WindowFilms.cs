/*
 * Adds screen recording functions to the guest account's table, each looked up by name. They share
 * one component, made on first use, which holds the latest recorder. Begin starts a recorder and
 * the coroutine Run, which feeds it a picture per frame until its ended task completes. Stopping
 * only asks for the end; the account gets its JSON answer when that task completes.
 */
using System.Collections;
using System.Text.Json;

namespace Client.Sdk;

/// <summary>Lets the guest account record the game's window; the videos are saved in the player's folder.</summary>
internal sealed class WindowFilms : ScriptBehaviour
{
    /// <summary>The code of an answer.</summary>
    private const int DiskFull = 1;

    private static WindowFilms? s_ins;

    private VideoRecorder? _film;

    private static string Folder => Path.Combine(Application.persistentDataPath, "Videos");

    public static void AddTo(GuestAccount account)
    {
        // The folder of older versions.
        LegacyRecordingMerger.MergeAll(Path.Combine(Application.persistentDataPath, "Films"));
        account.Functions["isSupportRecord"] = static _ => VideoRecorder.isSupported;
        // False before the first recording too, since the pattern doesn't match null.
        account.Functions["isRecording"] = static _ => Ensure()._film is { ended.IsCompleted: false };
        account.Functions["ScreenRecordBegin"] = _ => Ensure().Begin(account);
        account.Functions["ScreenRecordPause"] = static _ => Ensure().Pause(true);
        account.Functions["ScreenRecordResume"] = static _ => Ensure().Pause(false);
        account.Functions["ScreenRecordStop"] = static _ => Ensure().End();
    }

    /// <summary>
    /// The coroutine ends with this object, so no further frames would reach the recorder.
    /// </summary>
    protected override void OnDestroy() => _film?.End();

    private static WindowFilms Ensure()
    {
        if (s_ins == null)
        {
            s_ins = new GameObject(nameof(WindowFilms)).AddComponent<WindowFilms>();
            DontDestroyOnLoad(s_ins.gameObject);
        }
        return s_ins;
    }

    /// <summary>
    /// The code tells only whether the disk was full; whether there is a video is told by the
    /// action, 0 for yes and -1 for no.
    /// </summary>
    private static void Answer(GuestAccount account, RecordingResult result, string path) =>
        account.Answer(SdkAnswer.CallFunction, result.IsDiskFull ? DiskFull : 0,
        JsonSerializer.Serialize(new { type = RecordScreenButtJoint.AnswerType, msg = new { action = result.HasVideo ? 0 : -1, actionDesc = path } }));

    private bool Begin(GuestAccount account)
    {
        // A recording still running is ended, not dropped: its own continuation answers later with
        // its own path.
        _film?.End();
        var path = Path.Combine(Folder, $"{DateTime.Now:yyyy-MM-dd HH.mm.ss}.mp4");
        _film = VideoRecorder.Start(path);
        if (_film is null)
        {
            Answer(account, default, path);
            return false;
        }
        // Result is read only after success, because reading it from a failed task would throw
        // here and the account would get no answer.
        _film.ended.ContinueWith(done => Answer(account, done.IsCompletedSuccessfully ? done.Result : default, path));
        StartCoroutine(Run(_film));
        return true;
    }

    private bool Pause(bool isPaused)
    {
        if (_film is not null)
        {
            _film.isPaused = isPaused;
        }
        return _film is not null;
    }

    private bool End()
    {
        _film?.End();
        // The recorder is kept after it ends, so this is also true for a recording that is already
        // over.
        return _film is not null;
    }

    private static IEnumerator Run(VideoRecorder film)
    {
        while (!film.ended.IsCompleted)
        {
            yield return new WaitForEndOfFrame();
            // The film may have ended during the wait, so Capture can be called once after that.
            film.Capture();
        }
        // Reached also when the recorder ended by itself. End can thus be called several times on
        // one recorder, here, by a stop and by OnDestroy.
        film.End();
    }
}
